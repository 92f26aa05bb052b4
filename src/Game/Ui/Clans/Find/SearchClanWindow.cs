/*
 * Sends a clan search to the server and hands the clans found to the callback that opened the
 * window as its parameter. Show wires the widgets once; the button and Enter in the name field
 * both lead to SearchClanClick. The trophy and member widgets count only while the advanced toggle
 * is on.
 */
using System.Globalization;
using Ostrel.Engine.Ui;

namespace Ostrel.Game.Ui.Clans.Find;

/// <summary>Looks for clans by their name, or more closely. Its parameter shows what was found.</summary>
public sealed class SearchClanWindow : GameWindow<SearchClanWindow, Action<IReadOnlyList<ClanOverview>>>
{
    private const int MostTrophies = 99_999_999;
    private const int UsualSize = 30;

    public TextInput SearchClanNameInputField = null!;
    public Toggle ShowAdvancedOptions = null!;
    public SceneObject AdvancedOptions = null!;
    public TextInput TrophiesInputField = null!;
    public TextInput MembersInputField = null!;
    public Slider MembersSlider = null!;
    public CButton BtnSearchClan = null!;
    public CButton BtnBack = null!;

    protected override void Show()
    {
        MembersSlider.Max = Context.User.Data.Globals.ClanMemberLimit;
        ShowAdvancedOptions.Changed += isOn => AdvancedOptions.ActiveSelf = isOn;
        // Field and slider drive each other: typed text moves the slider, and the slider writes
        // its whole number back.
        MembersInputField.Changed += text => MembersSlider.Value = Parse(text);
        MembersSlider.Changed += size => MembersInputField.Value = $"{(int)size}";
        BtnSearchClan.Clicked += SearchClanClick;
        SearchClanNameInputField.Entered += SearchClanClick;
        BtnBack.Clicked += Close;
    }

    /// <summary>
    /// Digits only: "25" gives 25, while "", "-5" and "1,000" give 0.
    /// </summary>
    private static int Parse(string text) => int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number : 0;

    private void SearchClanClick()
    {
        var (isCloser, show) = (ShowAdvancedOptions.IsOn, Param);
        // Without the advanced options the search runs from 0 trophies and 1 member up to
        // UsualSize.
        Context.User.Actions.FindClan(
            SearchClanNameInputField.Value,
            "",
            isCloser ? Parse(TrophiesInputField.Value) : 0,
            MostTrophies,
            isCloser ? (int)MembersSlider.Value : 1,
            isCloser ? Context.User.Data.Globals.ClanMemberLimit : UsualSize,
            reply => show(reply.Clans)).Covered();
        Close();
    }
}
