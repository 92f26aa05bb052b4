namespace Ostrel.Frame.Ui;

/// <summary>The base of every view: it holds the widgets of a piece of the user interface, which its controller works.</summary>
public abstract class UiComponent : BehaviourBase
{
    public virtual void SetParent(RectTransform parent) => Object.SetParent(parent.Object, keepWorldPlace: false);
}
