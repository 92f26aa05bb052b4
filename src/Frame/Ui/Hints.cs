using Ostrel.Frame.Ui.Widgets;

namespace Ostrel.Frame.Ui;

/// <summary>The keys of useful texts, in groups.</summary>
public sealed class Hints : Component
{
    public List<HintGroup> HintGroups { get; set; } = [];

    public List<string> GetHints(string name) => HintGroups.Find(group => group.Name == name)?.HintIds ?? [];

    public sealed class HintGroup
    {
        public string Name { get; set; } = "";

        public List<string> HintIds { get; set; } = [];

        /// <summary>The mission with which the player has come far enough for them.</summary>
        public string After { get; set; } = "";
    }
}

/// <summary>
/// One of the hints beside it, for whoever waits. Loading is short: a tip comes again until it was seen for long enough.
/// </summary>
public sealed class LoadingTip : BehaviourBase
{
    private const string Shown = "tip";
    private const string SecondsSeen = "tip_seen";
    private const float TimeToRead = 4;

    private float seen;

    public TextExt lblHint = null!;

    protected override void OnEnabled()
    {
        var (root, saver) = (Root.Instance, Root.Instance.DataSaver);
        var tips = Get<Hints>()!.HintGroups.SelectMany(static group => group.HintIds, static (group, id) => (Id: id, group.After)).ToList();
        var at = tips.FindIndex(tip => tip.Id == saver.GetString(Shown));
        seen = saver.GetFloat(SecondsSeen);
        if (at < 0 || seen >= TimeToRead)
        {
            at = Enumerable.Range(at + 1, tips.Count).First(next => IsOpen(tips[next % tips.Count].After)) % tips.Count;
            seen = 0;
        }

        saver.Save(Shown, tips[at].Id);
        lblHint.SetTextId(tips[at].Id, root.Text);

        bool IsOpen(string mission) => mission.Length == 0 || root.UiManager.Context.User?.IsMissionFinished(mission) == true;
    }

    protected override void OnUpdate() => seen += Clock.UnscaledDelta;

    protected override void OnDisabled()
    {
        if (!Root.IsQuitting) Root.Instance.DataSaver.Save(SecondsSeen, seen);
    }
}
