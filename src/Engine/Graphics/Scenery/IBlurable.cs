namespace Ostrel.Engine.Graphics.Scenery;

/// <summary>Scenery that can be out of focus while something before it shall be looked at.</summary>
public interface IBlurable
{
    /// <inheritdoc cref="DrawGroup.Blur"/>
    float BlurSize { get; set; }
}
