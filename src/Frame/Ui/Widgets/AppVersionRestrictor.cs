namespace Ostrel.Frame.Ui.Widgets;

/// <summary>Its object is there only in games up to that version: content that a server publishes reaches older ones, too.</summary>
public sealed class AppVersionRestrictor : BehaviourBase
{
    public string MaxVersionAllowed { get; set; } = Version_Platform.Version;

    protected override void OnCreated() => Object.ActiveSelf = Version.Parse(Version_Platform.Version) <= Version.Parse(MaxVersionAllowed);
}
