namespace Ostrel.Game.Battle.Figures.Looks;

/// <summary>Is there only on machines that are fast enough for it.</summary>
public sealed class PerformanceCondition : Component
{
    public DeviceInfo.PerformanceClass LowerPerfClass { get; set; }

    protected override void OnStart() => Object.ActiveSelf = Root.Instance.Device.Class >= LowerPerfClass;
}
