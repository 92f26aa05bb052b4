/*
 * Lets the player name and dress a new clan, or change his own one when Param holds a clan. Show
 * fills the fields, builds the flag buttons and hooks up the inputs, which run Check at every
 * change. A click on the button passes through Check, then Purse.Pay, then Send, which hands a
 * ClanLook to ClansHandler. The answer comes back to Finish, which closes the window or writes the
 * refusal beside a field.
 */
using Ostrel.Engine.Ui;
using Ostrel.Frame.Ui.Shop;

namespace Ostrel.Game.Ui.Clans;

/// <summary>The tailor's: a new clan, or, with a clan as its parameter, the player's own one in new clothes.</summary>
public sealed class CreateClanWindow : GameWindow<CreateClanWindow, Clan?>
{
    private static readonly Color Wrong = Color.Parse("#DA2020", null);
    private static readonly Color LockedField = new(191 / 255f, 191 / 255f, 191 / 255f, 1);

    /// <summary>
    /// The "chosen" mark of each flag button by flag name. CreateClanIcons fills it, and
    /// SetClanIcon needs it filled.
    /// </summary>
    private readonly Dictionary<string, SceneObject> flags = [];
    private Color nameColor;
    private string clanIconId = "";

    public Label LblTitle = null!;
    public TextInput ClanNameInputField = null!;
    public SceneObject ImgLock = null!;
    public Label LblNameFail = null!;
    public TextInput ClanDescriptionInputField = null!;
    public Label LblDescFail = null!;
    public Toggle PasswordToggle = null!;
    public TextInput ClanPasswordInputField = null!;
    public Image ImgClanIcon = null!;
    public PooledList pnlIcons = null!;
    public CButton BtnCreateClan = null!;
    public Label LblButton = null!;
    public PriceView LblCost = null!;
    public CButton BtnBack = null!;

    /// <summary>
    /// Read both for the price shown and for the payment, so the two follow the same choice:
    /// ClanCost for a new clan, ClanEditCost for a change.
    /// </summary>
    private Cost Cost => new() { Hard = Param is null ? Context.User.Data.Globals.ClanCost : Context.User.Data.Globals.ClanEditCost };

    protected override void Show()
    {
        KeepHudInSight();
        nameColor = ClanNameInputField.Text.Color;
        LblTitle.Text = Text(Param is null ? "STR_CREATE_CLAN" : "STR_EDIT_CLAN");
        LblButton.Text = Text(Param is null ? "STR_CLANS_SEW" : "STR_CLANS_SAVE");
        LblCost.Show(new Price(Cost));
        CreateClanIcons();
        ClansUtils.TakeNoEmoji(ClanDescriptionInputField);
        // Comes before the handlers are attached, so filling the fields does not set off Check
        // halfway. The toggle's handler therefore misses the value set here, which is why the
        // password field's Interactable is set by hand below.
        if (Param is not null) ShowClan(Param);
        PasswordToggle.Changed += isOn =>
        {
            ClanPasswordInputField.Interactable = isOn;
            Check();
        };
        ClanPasswordInputField.Interactable = PasswordToggle.IsOn;
        ClanNameInputField.Changed += _ => Check();
        ClanPasswordInputField.Changed += _ => Check();
        BtnCreateClan.Clicked += CreateClanClick;
        BtnBack.Clicked += Close;
        // An icon without a button here would make SetClanIcon throw on its lookup, so a missing
        // or unknown one falls back to ClanFlag0.
        SetClanIcon(Param?.Icon is { } icon && flags.ContainsKey(icon) ? icon : "ClanFlag0");
        Check();
    }

    /// <summary>Everything but its name can change.</summary>
    private void ShowClan(Clan clan)
    {
        ClanNameInputField.Value = clan.Name ?? "";
        ClanNameInputField.Interactable = false;
        ClanNameInputField.Get<Image>()!.Color = LockedField;
        ImgLock.ActiveSelf = true;
        ClanDescriptionInputField.Value = TextUtils.Translate(clan.Description);
        PasswordToggle.IsOn = clan.UsePassword;
        ClanPasswordInputField.Value = clan.CurrentPassword ?? "";
    }

    /// <summary>
    /// Makes one button for each name from ClanFlag0 to ClanFlag47, as FLAGS_COUNT is 48. Each
    /// click handler keeps its own name.
    /// </summary>
    private void CreateClanIcons() => pnlIcons.Show([.. Enumerable.Range(0, ClansUtils.FLAGS_COUNT).Select(static number => $"ClanFlag{number}")], (button, name) =>
    {
        button.Name = name;
        button.Child("imgFlag")!.Get<Image>()!.Sprite = ClansUtils.GetFlag(name);
        button.Get<CButton>()!.Clicked += () => SetClanIcon(name);
        flags[name] = button.Child("chosen")!;
    });

    private void SetClanIcon(string name)
    {
        // The old mark goes out before the new one is lit; in the other order, a click on the flag
        // already chosen would leave it unmarked.
        if (flags.TryGetValue(clanIconId, out var before)) before.ActiveSelf = false;
        flags[name].ActiveSelf = true;
        clanIconId = name;
        ImgClanIcon.Sprite = ClansUtils.GetFlag(name);
    }

    /// <summary>A clan needs a name, and a lock needs a word.</summary>
    private bool Check()
    {
        // When editing, the name is locked and not sent, so it is not judged.
        var isNamed = Param is not null || ClanRules.IsName(ClanNameInputField.Value);
        ClanNameInputField.Text.Color = isNamed ? nameColor : Wrong;
        // With a good name, the lock on and no password, isNamed is true but isValid is false: the
        // button is disabled while the name keeps its normal colour.
        var isValid = isNamed && (!PasswordToggle.IsOn || !string.IsNullOrEmpty(ClanPasswordInputField.Value));
        BtnCreateClan.Enable(isValid);
        return isValid;
    }

    /// <summary>
    /// Hides the refusals of the last attempt first, so that only those of the new one are seen.
    /// Send is handed to Purse.Pay instead of being called here.
    /// </summary>
    private void CreateClanClick()
    {
        LblNameFail.Object.ActiveSelf = LblDescFail.Object.ActiveSelf = false;
        if (Check()) Purse.Pay(Cost, Send);
    }

    private void Send()
    {
        // With the toggle off the password goes out as null, even if text is still in the field.
        // Edit leaves the name out of its request.
        var look = new ClanLook(ClanNameInputField.Value, ClanDescriptionInputField.Value, clanIconId, PasswordToggle.IsOn ? ClanPasswordInputField.Value : null);
        if (Param is null) ClansHandler.Create(look, Finish);
        else ClansHandler.Edit(look, Finish);
    }

    /// <summary>
    /// Gets null on success, otherwise the server's result. The reply may arrive after the window
    /// is gone, hence the check before any label is touched.
    /// </summary>
    private void Finish(string? refusal)
    {
        if (!this.Alive()) return;
        switch (refusal)
        {
            case null:
                Close();
                break;
            case ClanResults.NameUsed:
                Tell(LblNameFail, "STR_CLAN_NAME_USED");
                break;
            case ClanResults.InvalidName:
                Tell(LblNameFail, "STR_CLAN_NAME_INVALID");
                break;
            case ClanResults.AlreadyInClan:
                Tell(LblNameFail, "STR_ALREADY_IN_CLAN");
                break;
            case ClanResults.InvalidDescription:
                Tell(LblDescFail, "STR_CLAN_DESC_INVALID");
                break;
            case ClanResults.InvalidPassword:
                Tell(LblDescFail, "STR_CLAN_PASSWORD_INVALID");
                break;
        }
    }

    private void Tell(Label label, string text)
    {
        label.Text = Text(text);
        label.Object.ActiveSelf = true;
    }
}
