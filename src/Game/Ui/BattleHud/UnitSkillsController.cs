using Ostrel.Engine.Templates;
using Ostrel.Game.Battle;
using Ostrel.Logic.Battle.Engine.Input;

namespace Ostrel.Game.Ui.BattleHud;

/// <summary>The buttons of skills that the player fires from units on the battlefield, each above its unit's card.</summary>
public sealed class UnitSkillsController : UiComponent
{
    public Template SkillButtonRes { get; set; } = null!;

    /// <summary>One for each place of the hand.</summary>
    public List<SceneObject> UnitSkillSlots { get; set; } = [];

    public UnitSkillButtonController AddSkill(IBattleUiButtonModel skill, SceneObject place, IBattleSession session, GameSceneController hud)
    {
        var button = SkillButtonRes.Make(place).Get<UnitSkillButtonController>()!;
        button.Object.Name = ObjectNames.Battle.BtnSkill + skill.ImageName;
        button.InjectUiContext(hud.Context);
        button.Init(new BattleButtonController.Param(skill, UnitSkillButtonController.SkillIndex, session, hud));
        return button;
    }
}

/// <summary>A skill that charges while its units live.</summary>
public sealed class UnitSkillButtonController : BattleButtonController
{
    /// <summary>It has no place in the hand.</summary>
    public const int SkillIndex = 99;

    protected override float ChargeState => Model.ChargeState;

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (InCancelMode && Model.ChargeState < 1) CancelAiming();
    }

    protected override void ShowCard() =>
        Root.Instance.AsyncFactory.Ui.GetUnitSkillIcon(Model.ImageName, sprite => View.SetUnitIcon(sprite ?? View.imgUnitIcon.Sprite), View.imgUnitIcon);
}
