using Ostrel.Game.Battle.Figures;
using Ostrel.Game.Battle.Figures.Panels;

namespace Ostrel.Game.Battle.Avatars;

/// <summary>Somebody's avatar, alive and in his own clothes, where a <see cref="UiSprite"/> has room for it.</summary>
public sealed class AvatarFigure : Component
{
    private CustomizationConfig? wanted;

    /// <summary>Needs both hands for something else than the staff.</summary>
    public bool EmptyHanded { get; set; }

    /// <summary>What he does again and again, as one of <see cref="Defs.Triggers"/>; else he stands there.</summary>
    public string Mood { get; set; } = "";

    /// <summary>Turns until the figure is there.</summary>
    public SceneObject? LoadingWheel { get; set; }

    private UiSprite Panel => Get<UiSprite>()!;

    /// <summary>Whoever is touched while he only stands there shows what he can.</summary>
    public static void OnHeroVisualClick(UiSprite area)
    {
        if (area.SpriteAnimator is { State: Defs.Triggers.Idle } animator) animator.SetTrigger(Random.Shared.Next(100) < 50 ? Defs.Triggers.Cast : Defs.Triggers.Summon);
    }

    /// <summary>The figure that stands there already only changes its clothes.</summary>
    /// <param name="look">The body and what it wears; a look without a body is the usual one.</param>
    /// <param name="order">That of the canvas: it is drawn where it stands among its neighbours.</param>
    public void Show(CustomizationConfig look, int order = 0)
    {
        wanted = look;
        var body = look.BodyId.Length > 0 ? look.BodyId : Globals.OstrelMale;
        if (Panel.SpriteObj is { } shown && shown.Alive() && shown.Name == body)
        {
            Dress(shown);
            return;
        }

        LoadingWheel?.ActiveSelf = true;
        StartTask(Root.Instance.AsyncFactory.CreateCharacter(body, figure =>
        {
            if (figure is null) return;
            if (wanted != look)
            {
                // Somebody else has been asked for since.
                Root.Instance.Res.DestroySceneObject(figure);
                return;
            }

            Dress(figure);
            Panel.InsertSprite(figure, destroyVisual: true, order);
            Panel.OnSpriteClick = OnHeroVisualClick;
            LoadingWheel?.ActiveSelf = false;
        }));

        void Dress(SceneObject figure) => figure.Get<CustomVisualDataContainer>()?.SetCustomisations(look.SpriteOptions, body, EmptyHanded);
    }

    protected override void OnUpdate()
    {
        if (Mood.Length > 0 && Panel.SpriteAnimator is { State: Defs.Triggers.Idle } animator) animator.SetTrigger(Mood);
    }
}
