/*
 * Writes the values it is given into labels and the XP bar, and shows, hides or bumps the panels.
 * It decides nothing about the amounts: the loader calls it through IHudView, and the controller
 * wires its buttons and picks the panels.
 */
using Ostrel.Engine.Animation;

namespace Ostrel.Game.Ui.Hud;

public sealed class MainHudView : UiComponent, IHudView
{
    /// <summary>Each is also the name of its object.</summary>
    public enum Panels
    {
        HudCoinsPanel,
        HudGemsPanel,
        XPPanel,
        TrophiesPanel,
        All,
    }

    public CButton BtnHudXpIcon = null!;

    public CButton BtnProfileBig = null!;

    public CButton BtnBuySC = null!;

    public CButton BtnBuySCBig = null!;

    public CButton BtnBuyHC = null!;

    public CButton BtnBuyHCBig = null!;

    public RectTransform imgXpBarFill = null!;

    public Label lblSoftCurrency = null!;

    public Label lblHardCurrency = null!;

    public Label lblLevelInHud = null!;

    public Label lblXpProgress = null!;

    public Label lblTrophies = null!;

    public Label playerName = null!;

    /// <summary>
    /// Must follow the order of Panels, as Bump uses the value as an index: HudGemsPanel is 1, the
    /// second entry. All has no object of its own and is meant for SetHudPanels.
    /// </summary>
    public List<SceneObject> PanelObjects = [];

    public void SetSoftValue(int amount) => lblSoftCurrency.Text = TextUtils.GetNumberWithSpacing(amount);

    public void SetHardValue(int amount) => lblHardCurrency.Text = TextUtils.GetNumberWithSpacing(amount);

    public void SetTrophies(int amount) => lblTrophies.Text = TextUtils.GetNumberWithSpacing(amount);

    public void SetXP(int xp, int needed, int level)
    {
        var isHighest = level == Root.User.Data.Globals.MaxOstrelLevel;
        lblLevelInHud.Text = $"{level}";
        lblXpProgress.Text = isHighest
            ? Root.Instance.Text.GetText("STR_UNIT_PROGRESS_MAX")
            : $"{TextUtils.GetNumberWithSpacing(xp)} / {TextUtils.GetNumberWithSpacing(needed)}";
        // At the highest level the bar is full and needed is not used. Below it, 150 of 200 fills
        // 0.75; without the cast, whole-number division would give 0.
        imgXpBarFill.FillTo(isHighest ? 1 : (float)xp / needed);
    }

    /// <summary>Something has arrived there.</summary>
    public void Bump(Panels panel)
    {
        // A panel without an Animator does not move, but the sound still plays.
        PanelObjects[(int)panel].Get<Animator>()?.SetTrigger("Bump");
        Root.Instance.Sound.PlaySfx("Counted");
    }

    /// <summary>
    /// Enum.Parse throws on an unknown name, so renaming a panel's object means renaming its value
    /// too.
    /// </summary>
    public Panels[] GetActiveHudPanels() => [.. PanelObjects.Where(static panel => panel.ActiveSelf).Select(static panel => Enum.Parse<Panels>(panel.Name))];

    /// <summary>Shows these and hides the others.</summary>
    public void SetHudPanels(params Panels[] panels)
    {
        foreach (var panel in PanelObjects) panel.ActiveSelf = panels.Contains(Panels.All) || panels.Contains(Enum.Parse<Panels>(panel.Name));
    }
}
