using Ostrel.Engine.Scenes;

namespace Ostrel.Engine.Templates;

/// <summary>Stands where a template could not be read, so that the gap is seen.</summary>
public sealed class BrokenPart : Component;
