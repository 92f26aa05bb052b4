using Ostrel.Frame.Resources;
using Ostrel.Game.Battle.Figures.Prototypes;

namespace Ostrel.Game.Battle.Figures;

/// <summary>Figures for the menus, made without holding up a frame.</summary>
public static class MenuFigures
{
    /// <summary>The figure of a card at so many stars; a placeholder when it has none.</summary>
    public static IEnumerator<Wait> CreateUnit(this AsyncResourceFactory factory, UnitDefinition unitDef, int stars, Action<SceneObject?> onFinished) =>
        CreateFigure(factory.Res, Paths.UnitPrototypeDir, unitDef.PrototypeId, "Placeholder", stars, onFinished);

    public static IEnumerator<Wait> CreateUnit(this AsyncResourceFactory factory, CardInfo unitInfo, Action<SceneObject?> onFinished) =>
        factory.CreateUnit(unitInfo.Definition, unitInfo.Stars, onFinished);

    /// <summary>The figure of an avatar; the usual one when it has none of its own.</summary>
    public static IEnumerator<Wait> CreateCharacter(this AsyncResourceFactory factory, string definitionId, Action<SceneObject?> onFinished) =>
        CreateFigure(factory.Res, Paths.CharacterPrototypeDir, definitionId, Globals.OstrelMale, stars: 1, onFinished);

    private static IEnumerator<Wait> CreateFigure(IResourceManager res, string folder, string id, string otherwise, int stars, Action<SceneObject?> onFinished)
    {
        yield return Wait.NextFrame;
        var prototype = (res.LoadTemplate(folder + id) ?? res.LoadTemplate(folder + otherwise))?.Get<Prototype>();
        if (prototype?.GetBattleVisual(stars) is not { } look)
        {
            onFinished(null);
            yield break;
        }

        var figure = res.Instantiate(look, useObjectPool: true);
        figure.Name = id;
        var visual = figure.Get<Visual>()!;
        (visual.Prototype, visual.Stars) = (prototype, stars);
        onFinished(figure);
    }
}
