using Ostrel.Game.Battle;
using Ostrel.Game.Battle.Cameras;
using Ostrel.Game.Battle.Figures;
using Ostrel.Game.Ui.BattleHud;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Battle.Engine.Input;
using Ostrel.Logic.Battle.Engine.Modes;

namespace Ostrel.Game.Ui.Arcade;

/// <summary>The battle's display for two players: each has his cards, the letters that play them, and his energy.</summary>
public sealed class QmrOMatGameSceneController : GameSceneController
{
    /// <summary>The letters of the keys are drawn larger than the numbers of other battles.</summary>
    private const float KeySize = 2;

    private List<BattleButtonController> enemyCards = [];
    private BattleSession session = null!;
    private IBattleUiModel enemy = null!;

    /// <summary>Whose spell waits for its place.</summary>
    private CombatSide? aiming;

    private QmrOMatGameSceneView ArcadeView => (QmrOMatGameSceneView)GameView;

    public override void Init(IBattleSession session, IBattleUiModel player, IBattleUiModel enemy)
    {
        base.Init(session, player, enemy);
        (this.session, this.enemy) = ((BattleSession)session, enemy);
        enemyCards = Deal(enemy, ArcadeView.EnemyUnitSlots, ArcadeView.EnemyUnitSkillSlots);
        ArcadeView.EnemyNoCostEnergyBar.Init(enemy.Energy, session.User.Data.Globals.EnergyMax);
        Listen(session.BattleParams.Partners!.Player1Controller!, [.. player.UnitButtons.Select(card => GetButtonCntr(card)!)]);
        Listen(session.BattleParams.Partners!.Player2Controller!, enemyCards);
    }

    /// <summary>There is one pointer for two players, so spells find the foremost opponent by themselves.</summary>
    public override void ShowSpellCancel(int buttonEntity, Action cancel) => aiming = session.BattleLogic.Lookup.Team[buttonEntity];

    public override void HideSpellCancel() => aiming = null;

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (session is not { BattleLogic.GameOver: false }) return;
        foreach (var card in enemyCards) card.OnEnergyBarProgress(enemy.Energy);
        session.FollowFight();
        if (aiming is not { } side) return;
        session.BattleLogic.ManualTargetting(FindForemostOpponent(side));

        // If a spell still waits after this one, it is the other player's.
        aiming = Other(side);
    }

    /// <summary>The devices play the cards.</summary>
    protected override void PlayByKeys()
    {
    }

    private static CombatSide Other(CombatSide side) => side == CombatSide.Player ? CombatSide.Enemy : CombatSide.Player;

    /// <summary>Shows on each card which key plays it, and whether it could be played.</summary>
    private void Listen(IQmrOMatController device, List<BattleButtonController> cards)
    {
        for (var i = 0; i < cards.Count; i++)
        {
            cards[i].View.SetLevel($"L {session.BattleLogic.Lookup.Stats[cards[i].Model.Entity].Level}");
            if (device is not QmrOMatKeyboardController keyboard) continue;
            cards[i].View.SetKey(keyboard.NameOf(i));
            cards[i].View.keyLabel!.Object.Parent!.Rect.LocalScale = new Vector3(KeySize, KeySize, 1);
        }

        device.OnButtonPressed += button =>
        {
            if (button < cards.Count) Press(cards[button]);
        };
    }

    /// <summary>The device plays the card. While it rests, its key fires the skill of the hero on the field.</summary>
    private static void Press(BattleButtonController card)
    {
        if (!card.CanUse && card.Model.SkillButtonModel is { Available: true } skill) skill.Use();
        else card.ShowPress();
    }

    private float FindForemostOpponent(CombatSide of)
    {
        var (leader, units) = (0f, new List<float>());
        foreach (var visual in session.BattleVisual.Manager.VisualEntities)
        {
            if (visual.Side == of) continue;
            if (visual.Type == Visual.VisType.Character) leader = visual.Position;
            else if (visual is { Type: Visual.VisType.Unit, Health: > 0 }) units.Add(visual.Position);
        }

        return units.Count == 0 ? leader : of == CombatSide.Player ? units.Min() : units.Max();
    }
}

public sealed class QmrOMatGameSceneView : GameSceneView
{
    public NewEnergyBar EnemyNoCostEnergyBar = null!;

    public List<SceneObject> EnemyUnitSlots { get; set; } = [];

    public List<SceneObject> EnemyUnitSkillSlots { get; set; } = [];
}
