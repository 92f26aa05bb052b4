namespace Ostrel.Game.Battle.Figures.Placement;

/// <summary>Stays beside another object, wherever that goes, without belonging to it.</summary>
public sealed class PositionKeeper : Component
{
    public SceneObject? Followed { get; set; }

    public Vector3 Offset { get; set; }

    /// <summary>As far away as the other object is large.</summary>
    public bool RespectScale { get; set; }

    protected override void OnLateUpdate()
    {
        if (!Followed.Alive()) return;
        var size = RespectScale ? Followed.Transform.WorldScale : Vector2.One;
        Transform.Position = Followed.Transform.Position + Offset * new Vector3(size, 1);
    }
}
