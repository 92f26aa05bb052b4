/*
 * Sets the profile in Param.Previous beside the one being played, so that level, name, id, face
 * and cards can be compared. Both buttons end in Choose, which hands the answer to the caller's
 * network action. Closing the window and telling OnProfileChosen wait in the callback given to
 * that action, so nothing happens here until it is called.
 */
using Ostrel.Game.Battle.Avatars;
using Ostrel.Game.Ui.Cards;
using Ostrel.Game.Ui.Home.Profile;

namespace Ostrel.Game.Ui.Home.Moving;

/// <summary>Two profiles, each with what it holds. It closes only with a choice.</summary>
public sealed class ExternalAccountChooseProfileWindow : GameWindow<ExternalAccountChooseProfileWindow, ExternalAccountChooseProfileWindow.ChooseProfileParams>
{
    public Label lblTitle = null!;
    public Image previousCustomIcon = null!;
    public Image currentCustomIcon = null!;
    public Label lblPreviousInfo = null!;
    public Label lblCurrentInfo = null!;
    public DeckLine previousCardSlots = null!;
    public DeckLine currentCardSlots = null!;
    public CButton BtnChoosePrevious = null!;
    public CButton BtnChooseCurrent = null!;

    protected override void Show()
    {
        var (user, previous) = (Context.User, Param.Previous);
        lblTitle.Text = Text(Param.Question);
        lblPreviousInfo.Text = Describe(previous.LastKnownLevel, previous.Name, previous.Id);
        lblCurrentInfo.Text = Describe(user.Level, user.Name, user.Id);
        CustomOstrelIcon.ShowFace(previousCustomIcon, previous.Customization, isPlayer: true, mayBePhoto: false);
        CustomOstrelIcon.ShowFace(currentCustomIcon, user.Customization, isPlayer: true, mayBePhoto: false);
        // The units are looked up in the data of the current user; an id missing there is left out
        // first, because the indexer after it would throw. The level is still the one from the
        // previous profile.
        previousCardSlots.Show(previous.Units.Where(static unit => Root.User.Data.Units.ContainsKey(unit.Id)).Select(static unit => BaseCardContentLoader.CreateUnitInfo(Root.User.Data.Units[unit.Id], unit.Level)));
        // OfType passes over empty places of the team and whatever is no CardInfo.
        currentCardSlots.Show(user.GetTeam(user.Teams.CurrentTeam).OfType<CardInfo>());
        BtnChoosePrevious.Clicked += () => Choose(current: false);
        BtnChooseCurrent.Clicked += () => Choose(current: true);
    }

    private string Describe(int level, string name, string id)
    {
        var texts = Context.TextManager;
        // An empty name, or one that only repeats the id, gives way to STR_YOU: level 7, name ""
        // and id "abc" become the level text for 7, the text of STR_YOU, then abc.
        return $"{texts.GetText("STR_LEVEL", "value", $"{level}")} / {(name.Length > 0 && name != id ? name : texts.GetText("STR_YOU"))} / {id}";
    }

    private void Choose(bool current) => Param.ChooseProfileNetworkAction(current, () =>
    {
        Close();
        Param.OnProfileChosen(current);
    });

    public sealed record ChooseProfileParams
    {
        /// <summary>The profile that is there already; the other one is being played.</summary>
        public required UserInfo Previous { get; init; }

        /// <summary>The id of a text.</summary>
        public string Question { get; init; } = "STR_PROFILE_CHOOSE_QUESTION";

        /// <summary>Tells the server whether the current one stays, then calls back.</summary>
        public required Action<bool, Action> ChooseProfileNetworkAction { get; init; }

        /// <summary>True: the current one was kept.</summary>
        public required Action<bool> OnProfileChosen { get; init; }
    }
}
