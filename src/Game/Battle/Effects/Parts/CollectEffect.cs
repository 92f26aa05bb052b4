using Ostrel.Engine.Audio;

namespace Ostrel.Game.Battle.Effects.Parts;

/// <summary>Lies on the battlefield until it is tapped; then it shows what was in it, and goes.</summary>
public sealed class CollectEffect : EffectPart
{
    private const float TimeToGo = 2;

    private bool isCollected;
    private float leftAt;

    public SpriteRenderer Collectible { get; set; } = null!;

    /// <summary>What appears in its place.</summary>
    public SceneObject Content { get; set; } = null!;

    public int Value { get; set; }

    /// <summary>Heard when it is tapped.</summary>
    public AudioClip? Sound { get; set; }

    public override bool IsPlaying => !isCollected || Effect.Age < leftAt;

    public override void Run() => Open(false);

    public override void Update()
    {
        var controls = Stage.Controls;
        if (isCollected || !controls.PointerWentDown || Effect.Context is not { } battle || battle.BattleEnv.IsPointerOverUi()) return;
        if (!Collectible.Bounds.Contains(battle.BattleEnv.BattleCamera.Main.ToWorld(controls.Pointer))) return;
        Content.InChildren<Label>(includeInactive: true)?.Text = $"{Value}";
        leftAt = Effect.Age + TimeToGo;
        battle.BattleVis.SoundHandler.PlayClip(Sound, Collectible.Transform.Position);
        Open(true);
    }

    private void Open(bool open)
    {
        isCollected = open;
        Collectible.Object.ActiveSelf = !open;
        Content.ActiveSelf = open;
    }
}
