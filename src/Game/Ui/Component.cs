using Ostrel.Engine.Scenes;
using Ostrel.Game.Core;

namespace Ostrel.Game.Ui;

/// <summary>The base of every view: it holds the widgets of a piece of the user interface, which its controller works.</summary>
public abstract class Component : BehaviourBase
{
    public virtual void SetParent(RectTransform parent) => Object.SetParent(parent.Object, keepWorldPlace: false);
}
