using Ostrel.Engine.Animation;

namespace Ostrel.Game.Map.Regions;

/// <summary>
/// A lamp, a window or a landmark, dark until the player has won so many stages of its region. It is moved by an animator
/// with the states "Dark" and "Lit" and the trigger "wake".
/// </summary>
public sealed class MapLight : Component
{
    public Animator Animator = null!;

    /// <summary>Fly up while it wakes.</summary>
    public SceneObject Sparks = null!;

    /// <summary>The victory that it waits for, from 1; 0 is the last one, when the whole region is awake.</summary>
    public int Victory { get; set; }

    /// <summary>At once, without a show. Neighbours do not sway in step.</summary>
    public void Show(bool isLit) => Animator.Play(isLit ? "Lit" : "Dark", Random.Shared.NextSingle());

    public void Wake()
    {
        Sparks.ActiveSelf = true;
        Animator.SetTrigger("wake");
    }
}
