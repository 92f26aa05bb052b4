using Ostrel.Engine.Animation.Rigs;

namespace Ostrel.Game.Battle.Avatars;

/// <summary>Dresses the figure of an avatar.</summary>
public sealed class CustomVisualDataContainer : Component
{
    /// <summary>What it wears from the first: "hat=straw_hat skin_color=honey".</summary>
    public string Wears { get; set; } = "";

    /// <summary>What it wears now; null until it was dressed.</summary>
    public AvatarLook? Look { get; private set; }

    /// <summary>Dresses the figure, for everybody alike. Without choices it wears the clothes of its body.</summary>
    public void SetCustomisations(IReadOnlyDictionary<string, string> options, string ostrelId, bool emptyHanded = false)
    {
        Look = AvatarLook.Resolve(ostrelId, options, enemy: false, Wardrobe.Shared);
        if (Look.Values.Count > 0) Get<RigRenderer>()!.Rig = Stage.Painter.Animations.LoadRig("Rigs/" + ostrelId, emptyHanded ? AvatarLook.WithoutStaff(Look.Values) : Look.Values);
    }

    protected override void OnCreated()
    {
        if (Wears.Length == 0) return;
        var options = Wears.Split(' ').Select(static option => option.Split('=')).ToDictionary(static option => option[0], static option => option[1]);
        SetCustomisations(options, Get<RigRenderer>()!.Rig!.Path.GetFilename());
    }
}
