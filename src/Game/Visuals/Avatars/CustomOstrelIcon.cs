using Ostrel.Engine.Graphics;
using Ostrel.Engine.Scenes;
using Ostrel.Game.Core;
using Ostrel.Game.Resources;
using Ostrel.Logic.Player;

namespace Ostrel.Game.Visuals.Avatars;

/// <summary>Shows the face of an avatar on the picture of its object, cut from the same drawing as its figure.</summary>
public class CustomOstrelIcon : Component, IOstrelIcon
{
    /// <summary>A body without a drawing of its own leaves the picture as it is.</summary>
    public void Show(string bodyId, IReadOnlyDictionary<string, string> options, bool isPlayer)
    {
        var look = AvatarLook.Resolve(bodyId, options, enemy: !isPlayer, Wardrobe.Shared);
        var emptyHanded = new Dictionary<string, string>(look.Values) { ["staff"] = "none" };
        if (Stage.Painter.Animations.LoadPortrait("Rigs/" + bodyId, emptyHanded) is { } face) Get<Image>()!.Sprite = face;
    }

    /// <summary>The player wears what he has chosen, anyone else the clothes of the body.</summary>
    void IOstrelIcon.Init(string bodyId, bool isPlayer) =>
        Show(bodyId, isPlayer ? Root.Instance.UiManager.Context.User.Customization.SpriteOptions : [], isPlayer);
}

/// <summary>The player's own face: it changes with his look.</summary>
public sealed class UiPlayerIconController : CustomOstrelIcon
{
    private IUser? user;

    protected override void OnStart()
    {
        user = Root.Instance.UiManager.Context.User;
        if (user is null) return;
        user.Events.OnVisualChanged += Refresh;
        Refresh();
    }

    protected override void OnDestroyed()
    {
        if (!Root.IsQuitting && user is not null) user.Events.OnVisualChanged -= Refresh;
    }

    private void Refresh() => Show(user!.Customization.BodyId, user.Customization.SpriteOptions, isPlayer: true);
}

/// <summary>The face of someone else.</summary>
public sealed class UiEnemyIconController : CustomOstrelIcon
{
    public void Init(CustomizationConfig? look)
    {
        look ??= UserProfileFactory.CreateDefaultAvatar();
        Show(look.BodyId, look.SpriteOptions, isPlayer: false);
    }
}
