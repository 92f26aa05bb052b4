using Ostrel.Engine.Animation.Rigs;
using Ostrel.Engine.Scenes;

namespace Ostrel.Game.Visuals.Avatars;

/// <summary>Dresses the figure of an avatar.</summary>
public sealed class CustomVisualDataContainer : Component
{
    /// <summary>What it wears now; null until it was dressed.</summary>
    public AvatarLook? Look { get; private set; }

    /// <inheritdoc cref="AvatarLook.Resolve"/>
    public void SetCustomisations(IReadOnlyDictionary<string, string> options, string ostrelId, bool enemy)
    {
        Look = AvatarLook.Resolve(ostrelId, options, enemy, Wardrobe.Shared);
        if (Look.Values.Count > 0) Get<RigRenderer>()!.Rig = Stage.Painter.Animations.LoadRig("Rigs/" + ostrelId, Look.Values);
    }
}
