using Ostrel.Frame.Resources;

namespace Ostrel.Frame.Ui;

public interface ILanguageChanger
{
    /// <summary>The texts are those of another language now.</summary>
    void LanguageChanged(string locale);
}

/// <summary>The base of every controller: what a piece of the user interface does, while its view holds the widgets.</summary>
public abstract class Controller : PoolableSceneObject, ILanguageChanger
{
    public UiContext Context { get; private set; } = null!;

    /// <summary>The name of its object, by which windows, sections and scenes are found; empty once it is gone.</summary>
    public string Name => Object.Alive() ? Object.Name : "";

    public virtual void InjectUiContext(UiContext context) => Context = context;

    public virtual void LanguageChanged(string locale)
    {
    }
}

/// <summary>Works the user interface of one scene.</summary>
public class UiSceneController : Controller
{
    public UiSceneView View { get; private set; } = null!;

    /// <summary>The scene is about to go.</summary>
    public virtual void LeaveScene()
    {
    }

    protected override void OnCreated() => View = Get<UiSceneView>()!;
}

/// <summary>Fills the screen behind the main frame and the windows.</summary>
public class UiSceneView : UiComponent
{
    protected override void OnStart() => Rect.Stretch();
}
