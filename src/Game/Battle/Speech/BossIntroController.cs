using Ostrel.Engine.Graphics;
using Ostrel.Engine.Scenes;
using Ostrel.Game.Core;
using Ostrel.Game.Visuals;

namespace Ostrel.Game.Battle.Speech;

/// <summary>The backdrop on which a boss is introduced, with one caption for each.</summary>
public sealed class BossIntroController : BehaviourBase
{
    /// <summary>Holds a text named like each boss with "Text" behind it.</summary>
    public SceneObject textContainer = null!;

    public void Set(string bossId)
    {
        foreach (var text in textContainer.AllInChildren<Label>(includeInactive: true)) text.Object.ActiveSelf = text.Object.Name == $"{bossId}Text";
    }

    /// <summary>Only the first layer that it is put on counts.</summary>
    public void SetToSortingLayer(DrawLayer layer)
    {
        if (Object.Get<SortingLayer>() is null) Utils.AddSortingLayer(Object, layer);
    }
}
