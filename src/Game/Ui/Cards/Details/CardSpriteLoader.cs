using Ostrel.Game.Battle.Figures;
using Ostrel.Game.Battle.Figures.Panels;
using Utils = Ostrel.Game.Battle.Figures.Utils;

namespace Ostrel.Game.Ui.Cards.Details;

/// <summary>Lets the living figure of a card stand in its frame. Spells have none and keep their picture.</summary>
public sealed class CardSpriteLoader : UiComponent
{
    private const float ToWhite = 0.1f;
    private const float ToNormal = 0.4f;

    public UiSprite PortraitUi = null!;

    /// <summary>Stands there until the figure comes.</summary>
    public SceneObject picture = null!;

    public static string GetPortraitName(string unitId, int stars) => $"{unitId}_{stars}";

    public bool IsPortraitAlreadyLoaded(string unitId, int stars) => PortraitUi.SpriteObj is { } shown && shown.Alive() && shown.Name == GetPortraitName(unitId, stars);

    public IEnumerator<Wait> LoadPortraitAnimation(UnitDefinition unitDef, int stars, float delay, int order)
    {
        if (IsPortraitAlreadyLoaded(unitDef.Id, stars)) yield break;
        picture.ActiveSelf = true;
        if (unitDef.IsSpell) yield break;
        yield return Wait.Seconds(delay);
        var face = picture;

        // Shown as soon as it is there: the window may close in any frame, and takes along only what stands in it.
        yield return Wait.For(StartTask(Root.Instance.AsyncFactory.CreateUnit(unitDef, stars, figure =>
        {
            if (figure is null) return;
            Show(figure, GetPortraitName(unitDef.Id, stars), order);
            StartTask(Utils.FadeId(figure, () => face.ActiveSelf = PortraitUi.SpriteObj != figure));
        })));
    }

    /// <summary>The figure turns white, and comes out of it as it looks with so many stars.</summary>
    public IEnumerator<Wait> SwitchUnitsAnimation(UnitDefinition unitDef, int toStars, int order)
    {
        if (PortraitUi.SpriteObj is not { } before || !before.Alive()) yield break;
        var after = before;
        try
        {
            if (!IsPortraitAlreadyLoaded(unitDef.Id, toStars))
            {
                yield return Wait.For(StartTask(Root.Instance.AsyncFactory.CreateUnit(unitDef, toStars, made => after = made ?? before)));
                after.ActiveSelf = after == before;
            }

            yield return Wait.For(StartTask(Whiten(before, 0, 1, ToWhite)));
            if (after != before)
            {
                after.ActiveSelf = true;
                Show(after, GetPortraitName(unitDef.Id, toStars), order);
            }
        }
        finally
        {
            if (after != before && after != PortraitUi.SpriteObj) Root.Instance.Res.DestroySceneObject(after);
        }

        yield return Wait.For(StartTask(Whiten(after, 1, 0, ToNormal)));
    }

    public void Reset() => PortraitUi.Clear(destroyVisual: true);

    private void Show(SceneObject figure, string name, int order)
    {
        figure.Name = name;
        PortraitUi.InsertSprite(figure, destroyVisual: true, order);
    }

    private IEnumerator<Wait> Whiten(SceneObject figure, float from, float to, float time)
    {
        var group = figure.GetOrAdd<DrawGroup>();
        group.Material = Material.Find("Tint")!.Copy();
        try
        {
            yield return Wait.For(StartTask(Utils.LerpWithEase(Clock, from, to, time, white => group.Material["_EffectAmount"] = white)));
        }
        finally
        {
            group.DestroyNow();
        }
    }
}
