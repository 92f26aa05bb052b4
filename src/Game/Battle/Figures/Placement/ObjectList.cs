using Ostrel.Engine.Templates;

namespace Ostrel.Game.Battle.Figures.Placement;

/// <summary>A place in the scenery where one of several things stands, by number or by chance.</summary>
public sealed class ObjectList : Component
{
    public List<Template?> Objects { get; set; } = [];

    /// <summary>Lifts what stands here within the layer of the scenery round it.</summary>
    public int SortingOrderOffset { get; set; }

    public SceneObject? ActiveInstance { get; private set; }

    public void Instantiate(int index)
    {
        if (Objects[index] is not { } template) return;
        ActiveInstance?.Destroy();
        ActiveInstance = Root.Instance.Res.Instantiate(template, useObjectPool: true);
        ActiveInstance.SetParent(Object, keepWorldPlace: false);
        if (ActiveInstance.Get<Pivot>() is { } pivot) pivot.SetPosition(Transform.Position);
        else ActiveInstance.Transform.LocalPosition = Vector3.Zero;
        if (SortingOrderOffset != 0) ActiveInstance.GetOrAdd<SortingOffset>().Offset = SortingOrderOffset;
    }

    public void InstantiateRandom()
    {
        if (Objects.Count > 0) Instantiate(Random.Shared.Next(Objects.Count));
    }

    /// <summary>What stands here while the template is drawn is only there to be looked at.</summary>
    protected override void OnCreated()
    {
        for (var i = Object.Children.Count - 1; i >= 0; i--) Object.Children[i].DestroyNow();
        InstantiateRandom();
    }
}
