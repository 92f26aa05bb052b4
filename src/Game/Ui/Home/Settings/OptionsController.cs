/*
 * Runs the settings page: Load finds the stored language, lets the view paint it and ties the
 * buttons to their windows and actions, while Refresh and Close switch the quit button on and off.
 * ChangeLanguage steps through the localizations from currentLangIndex, which Load has to set
 * first, then stores, loads and shows the new language. OptionsView holds the widgets and paints
 * flag, language name and version; what a click does is decided in OptionsController.
 */
using Ostrel.Frame.Resources;
using Ostrel.Frame.Ui.MainFrame;
using Ostrel.Game.Services;
using Ostrel.Game.Services.Ads;
using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.Core.Privacy;
using Ostrel.Game.Services.CrossPromo;
using Ostrel.Game.Ui.Friends;
using Ostrel.Game.Ui.Home.Mail;
using Ostrel.Game.Ui.Home.Moving;
using Ostrel.Game.Ui.Notices;

namespace Ostrel.Game.Ui.Home.Settings;

/// <summary>The settings: sound, music, language, help, and what developers need when the server lets them.</summary>
public sealed class OptionsController : MainFrameMiddleController<OptionsView>
{
    /// <summary>
    /// Place of the chosen language in Context.TextManager.Localizations; -1 while the stored
    /// locale matches none of them.
    /// </summary>
    private int currentLangIndex;

    private static Root Root => Root.Instance;

    private static MainFrameController Frame => Root.UiManager.MainFrame!;

    public override void Load()
    {
        var locale = Root.DataSaver.GetString(KXUiConfig.DataKey.Locale);
        var languages = Context.TextManager.Localizations;
        currentLangIndex = languages.ToList().FindIndex(language => $"{language}" == locale);
        // With no match the default language is shown, but the index stays -1, which
        // ChangeLanguage reckons with.
        View.Initialize(currentLangIndex < 0 ? DeviceLanguages.Default : locale, languages.Count > 1, Context);
        // With no button before this one, back leads to the battle view.
        View.BtnBack.Clicked += static () => Frame.SetButtonActive(Frame.ButtonBefore ?? ObjectNames.MainFrame.Battle);
        View.BtnPrevLang.Clicked += () => ChangeLanguage(-1);
        View.BtnNextLang.Clicked += () => ChangeLanguage(1);

        SoundSwitches.Init(View.sfxCntr, View.musicCntr);
        View.BtnRecover.Clicked += static () => AccountRecoveryWindow.Open();
        View.BtnNotices.Clicked += static () => NoticesWindow.Open();
        View.BtnHelp.Clicked += static () => EmailSupportWindow.Open(null);
        View.BtnFbLogin.Clicked += static () => FacebookLoginWindow.Open(null);
        View.BtnFriendInvite.Object.ActiveSelf = Root.Experimentation.Passes(Experimentation.AppInvites);
        View.BtnFriendInvite.Clicked += static () => InviteWindow.Open();
        // Without a consent service there is no task to watch, so a finished one takes its place
        // and the click does nothing.
        View.BtnPrivacySettings.Clicked += static () => Exceptions.Watch(SdkCore.GetService<IConsentService>()?.OpenConsentManagementAsync() ?? Task.CompletedTask);
        View.BtnTales.Clicked += static () => TaleShelfWindow.Open(SdkCore.GetService<CrossPromoService>(), addBG: false);
        base.Load();

        View.DeveloperPanel.ActiveSelf = Root.Experimentation.Passes(Experimentation.CheatEnabled);
        View.BtnRestart.Clicked += Root.Restart;
        View.BtnReset.Clicked += AskForReset;
        View.BtnUnlock.Clicked += UnlockContent;
        View.BtnCash.Clicked += GrantCurrencies;
        View.BtnRewardedVideoAd.Clicked += static () => TestVideoController.Try(Format.REWARDED_VIDEO, static result => UiMessageBox.Say("STR_DEV_TALE_RESULT", "result", $"{result}"));
        View.BtnInterstitialAd.Clicked += static () => TestVideoController.Try(Format.INTERSTITIAL, static result => UiMessageBox.Say("STR_DEV_TALE_RESULT", "result", $"{result}"));
    }

    public override void Refresh() => View.ActivateQuitButton(true);

    public override void Close() => View.ActivateQuitButton(false);

    /// <summary>Here it is a button that says so.</summary>
    protected override void Leave() => QuitController.Open();

    private void ChangeLanguage(int by)
    {
        var languages = Context.TextManager.Localizations;
        // The count is added before the remainder is taken, so that a step back from 0 does not
        // turn negative: with 4 languages, (0 - 1 + 4) % 4 is 3, and (3 + 1 + 4) % 4 is 0. From -1
        // a step forward gives 0, the first; a step back would give 2, so that case is set to the
        // last, 3, by hand.
        currentLangIndex = currentLangIndex < 0 && by < 0 ? languages.Count - 1 : (currentLangIndex + by + languages.Count) % languages.Count;
        var locale = $"{languages[currentLangIndex]}";
        View.SetLangFlag(locale, Context);
        Root.DataSaver.Save(KXUiConfig.DataKey.Locale, locale);
        // Comes before RefreshTexts, so that the refresh finds the texts of the new language
        // loaded.
        Context.TextManager.Load(locale);
        Root.Localizator.RefreshTexts(locale);

        // The server may have newer ones. On the root, since it must end even when the player leaves the settings.
        Root.StartTask(Root.Localizator.ReloadTextsFilesFromServer());
    }

    private void AskForReset() => ConfirmationController.Open(new()
    {
        Text = Context.TextManager.GetText("STR_RESET"),
        OkAction = () =>
        {
            ResetCallback.Do(Root);
            Root.Restart();
        },
        ActionAfterCloseAnim = true,
    });

    private void UnlockContent()
    {
        Root.UiManager.Tutorial?.FinishTutorial();
        // The restart waits for the reply, so the game does not start anew while the request is
        // still under way.
        Context.User.Actions.ApplyCheat(content: true, _ => Root.Restart()).Covered();
    }

    private void GrantCurrencies() => Context.User.Actions.ApplyCheat(content: false).Covered();
}

public sealed class OptionsView : MainFrameMiddleView
{
    public CButton BtnBack = null!;
    public SwitchController sfxCntr = null!;
    public SwitchController musicCntr = null!;
    public CButton BtnPrevLang = null!;
    public CButton BtnNextLang = null!;
    public Image imgLangFlag = null!;
    public Label lblLanguage = null!;
    public CButton BtnTales = null!;
    public CButton BtnHelp = null!;
    public CButton BtnNotices = null!;
    public CButton BtnRecover = null!;
    public CButton BtnFbLogin = null!;
    public CButton BtnFriendInvite = null!;
    public CButton BtnPrivacySettings = null!;
    public Label lblVersion = null!;
    public SceneObject DeveloperPanel = null!;
    public CButton BtnRestart = null!;
    public CButton BtnReset = null!;
    public CButton BtnUnlock = null!;
    public CButton BtnCash = null!;
    public CButton BtnRewardedVideoAd = null!;
    public CButton BtnInterstitialAd = null!;

    public void Initialize(string language, bool hasFurtherLanguages, UiContext context)
    {
        lblVersion.Text = Root.GetClientVersionTxt(withServerType: true);
        SetLangFlag(language, context);
        // With a single language there is nothing to step to, so both arrows are hidden.
        BtnPrevLang.Object.ActiveSelf = BtnNextLang.Object.ActiveSelf = hasFurtherLanguages;
    }

    /// <summary>
    /// Used at the start and at each change, so flag and name stay in step. The locale is also the
    /// end of the sprite's name: "en" loads flag_en.
    /// </summary>
    public void SetLangFlag(string language, UiContext context)
    {
        imgLangFlag.Sprite = context.ResourceManager.Load<Sprite>($"{Paths.LanguageFlagsPath}flag_{language}");
        lblLanguage.Text = DeviceLanguages.NameOf(language);
    }
}
