using System.Diagnostics;
using Ostrel.Engine.Graphics;
using Ostrel.Engine.Scenes;
using Ostrel.Game.Battle;
using Ostrel.Game.Ui.Framework.Widgets;
using Ostrel.Game.Visuals;
using Ostrel.Game.Visuals.Prototypes;
using Ostrel.Logic.Core;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;

namespace Ostrel.Game.Resources;

/// <summary>
/// Loads pictures and figures for the menus without holding up a frame. Sprites are answered in order, as many in each
/// frame as there is time for.
/// </summary>
public sealed class AsyncResourceFactory : Component
{
    private static readonly TimeSpan TimeInFrame = TimeSpan.FromMilliseconds(4);

    private readonly Queue<SpriteToLoad> spritesToLoad = [];
    private IExperimentation experimentation = null!;

    public IResourceManager Res { get; private set; } = null!;

    public UiAsyncLoader Ui { get; private set; } = null!;

    public void Init(IResourceManager resManager, IExperimentation experimentation)
    {
        (Res, this.experimentation) = (resManager, experimentation);
        Ui = new UiAsyncLoader(this);
    }

    /// <summary>Answers in a later frame; with null when there is no such sprite.</summary>
    public void LoadSprite(string path, Action<Sprite?> onFinished) => spritesToLoad.Enqueue(new SpriteToLoad(path, onFinished));

    /// <summary>Hides an image until its picture has come, or lets it appear.</summary>
    public void EnableImageRenderer(Image? image, bool enable)
    {
        const float fadeTime = 0.15f;
        if (!image.Alive()) return;
        image.Enabled = enable;
        if (!enable || !experimentation.Passes(Experimentation.SpritesFade)) return;
        image.Get<Fader>()?.DestroyNow();
        image.Object.Add<Fader>().StartFade(fadeTime);
    }

    /// <summary>The figure of a card at so many stars; a placeholder when it has none.</summary>
    public IEnumerator<Wait> CreateUnit(UnitDefinition unitDef, int stars, Action<SceneObject?> onFinished) =>
        CreateFigure(BattleFactory.UnitPath, unitDef.PrototypeId, "Placeholder", stars, onFinished);

    public IEnumerator<Wait> CreateUnit(CardInfo unitInfo, Action<SceneObject?> onFinished) => CreateUnit(unitInfo.Definition, unitInfo.Stars, onFinished);

    /// <summary>The figure of an avatar; the usual one when it has none of its own.</summary>
    public IEnumerator<Wait> CreateCharacter(string definitionId, Action<SceneObject?> onFinished) =>
        CreateFigure(BattleFactory.CharPath, definitionId, Globals.OstrelMale, stars: 1, onFinished);

    /// <summary>The object that holds all looks of a category. There is one, however often it is asked for.</summary>
    public IEnumerator<Wait> LoadOstrelCustoms(string category, Action<SceneObject?> onFinished)
    {
        if (Stage.FindWithTag(category) is { } loaded)
        {
            onFinished(loaded);
            yield break;
        }

        yield return Wait.NextFrame;
        var template = Res.LoadTemplate($"Prefabs/Battle/Characters/Customisations/{category}");
        var customs = template is null ? null : Res.Instantiate(template, useObjectPool: true);
        if (customs is not null) customs.Name = category;
        onFinished(customs);
    }

    protected override void OnUpdate()
    {
        if (spritesToLoad.Count == 0) return;
        var started = Stopwatch.GetTimestamp();
        do
        {
            var next = spritesToLoad.Dequeue();
            ((Action<Sprite?>?)next.OnFinished).Raise(Res.Load<Sprite>(next.Path));
        }
        while (spritesToLoad.Count > 0 && Stopwatch.GetElapsedTime(started) < TimeInFrame);
    }

    private IEnumerator<Wait> CreateFigure(string folder, string id, string otherwise, int stars, Action<SceneObject?> onFinished)
    {
        yield return Wait.NextFrame;
        var prototype = (Res.LoadTemplate(folder + id) ?? Res.LoadTemplate(folder + otherwise))?.Get<Prototype>();
        if (prototype?.GetBattleVisual(stars) is not { } look)
        {
            onFinished(null);
            yield break;
        }

        var figure = Res.Instantiate(look, useObjectPool: true);
        figure.Name = id;
        var visual = figure.Get<Visual>()!;
        (visual.Prototype, visual.Stars) = (prototype, stars);
        onFinished(figure);
    }

    private sealed record SpriteToLoad(string Path, Action<Sprite?> OnFinished);
}
