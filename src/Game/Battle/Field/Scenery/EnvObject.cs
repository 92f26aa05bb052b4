namespace Ostrel.Game.Battle.Field.Scenery;

/// <summary>Groups of small things that shift against each other when the camera moves along the lane.</summary>
public sealed class EnvObject : BehaviourBase
{
    public List<Layer> Layers { get; set; } = [];

    public void Shift(float distance)
    {
        foreach (var layer in Layers)
        {
            foreach (var thing in layer.Objects) thing.Transform.Position += new Vector3(layer.Speed * distance, 0, 0);
        }
    }

    public sealed class Layer
    {
        public string Name { get; set; } = "";

        public List<SceneObject> Objects { get; set; } = [];

        /// <summary>Part of the camera's way that the things go along.</summary>
        public float Speed { get; set; }
    }
}
