using Ostrel.Engine.Templates;
using Ostrel.Game.Battle.Avatars;
using Ostrel.Game.Ui.Cards;
using Ostrel.Game.Ui.Rewards;

namespace Ostrel.Game.Ui.Arena.Leagues;

/// <summary>
/// The player has come into a new league: a photo for the album, with those who join him there. What the league before has
/// given him follows.
/// </summary>
public sealed class LeagueTransitionWindow : GameWindow<LeagueTransitionWindow>
{
    /// <summary>Three cards are as many as find room on the page, if they are small.</summary>
    private const float ScaleOfThree = 0.78f;

    /// <summary>Where one, two or three cards are taped to the page, and how askew.</summary>
    private static readonly (Vector2 Place, float Angle)[][] Places =
    [
        [],
        [(new(0, 10), -5)],
        [(new(-76, -50), 7), (new(78, 56), -6)],
        [(new(-84, 92), 6), (new(82, 66), -5), (new(-6, -106), 3)],
    ];

    private readonly List<CardController> cards = [];
    private IDisposable? silence;

    /// <summary>A card with its tape.</summary>
    public Template CardTemplate { get; set; } = null!;

    public Image imgLeagueIcon = null!;
    public AvatarFigure player = null!;
    public Label subtitle = null!;

    /// <summary>Over the cards; without any there is nobody to greet.</summary>
    public SceneObject ribbon = null!;

    public SceneObject cardPanel = null!;
    public CButton btnOk = null!;

    /// <summary>Called whenever the player comes to the menu: a league that he has reached in a battle is celebrated there once.</summary>
    public static void OnMenuEntered()
    {
        var ui = Root.Instance.UiManager;
        if (!Root.Instance.DataSaver.HasKey(LeagueReward.Key)) return;
        ui.Turns.Ask(Speaker.Unlock, LeagueReward.Key, static () => Open(), () => IMap.IsPlayerHome || ui.MainFrame?.GetMiddleContent() is YVArenaContentController);
    }

    protected override void Show()
    {
        DestroyOnSceneLoad = false;
        silence = Context.SoundManager.InviteMusic("");
        Context.SoundManager.PlaySfx("LeagueUp");
        var arena = Context.User.MainArena;
        var index = Context.User.GetCurrentLeagueIndex(arena);
        var league = Context.User.GetLeagueDefinition(arena, index)!;
        subtitle.Text = Text("STR_ARENA_TIER_UP_TITLE", "leagueName", Text(league.LeagueName));
        imgLeagueIcon.Sprite = Root.Instance.UiManager.Resources.GetSprite("pvp_leagues", $"league_{league.League}");
        player.Show(Context.User.Customization, Get<Canvas>()!.SortingOrder);
        var units = Context.User.Data.GetUnitsUnlockedInLeague(index);
        ribbon.ActiveSelf = units.Count > 0;
        foreach (var (unit, (place, angle)) in units.Zip(Places[Math.Min(units.Count, Places.Length - 1)]))
        {
            var holder = CardTemplate.Make(cardPanel);
            (holder.Rect.AnchoredPosition, holder.Transform.LocalRotation) = (place, angle);
            if (units.Count > 2) holder.Transform.LocalScale = new Vector3(ScaleOfThree, ScaleOfThree, 1);
            cards.Add(LeagueCard.Make(unit, locked: false, holder.Child("card")!.Rect));
        }

        btnOk.Clicked += OnOkClick;
    }

    protected override void OnDestroyed()
    {
        if (Root.IsQuitting) return;
        silence?.Dispose();
        foreach (var card in cards) Root.Instance.Res.DestroySceneObject(card.Object);
    }

    private void OnOkClick()
    {
        var saver = Root.Instance.DataSaver;
        var reward = saver.GetSerializable(LeagueReward.Key, new LeagueReward()).Reward;
        saver.DeleteKey(LeagueReward.Key);
        Close();
        Grants.Show(reward, "golden");
    }
}
