namespace Ostrel.Frame.Ui.Widgets;

/// <summary>
/// Parts whose names end in the suffix replace their neighbours of the bare name while the skin is on. Whichever is shown
/// bears the bare name, so that it is found by it.
/// </summary>
public sealed class Skinable : UiComponent
{
    private const string Disabled = "_disabled";

    private readonly List<(string Name, SceneObject Skin, SceneObject? Original)> parts = [];

    public string SkinSuffix { get; set; } = "_skin";

    public void Apply(bool skinOn)
    {
        foreach (var (name, skin, original) in parts)
        {
            Show(skin, skinOn);
            if (original is not null) Show(original, !skinOn);

            void Show(SceneObject part, bool shown)
            {
                part.Name = shown ? name : name + Disabled;
                part.ActiveSelf = shown;
            }
        }
    }

    protected override void OnCreated() => Collect(Object);

    private void Collect(SceneObject parent)
    {
        foreach (var child in parent.Children)
        {
            if (child.Name.EndsWith(SkinSuffix, StringComparison.Ordinal))
            {
                var name = child.Name.Replace(SkinSuffix, "", StringComparison.Ordinal);
                parts.Add((name, child, parent.Child(name)));
            }

            Collect(child);
        }
    }
}
