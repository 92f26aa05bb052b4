namespace Ostrel.Game.Battle.Figures.Looks;

/// <summary>Words by which makers find a template again.</summary>
public sealed class TemplateTags : Component
{
    public List<string> Tags { get; set; } = [];
}
