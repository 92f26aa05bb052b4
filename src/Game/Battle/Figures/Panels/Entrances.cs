using Ostrel.Engine.Animation;

namespace Ostrel.Game.Battle.Figures.Panels;

/// <summary>Is seen alone while its clip plays: the other cameras wait, and it goes with the end of the clip.</summary>
public sealed class LeagueIntro : Component
{
    protected override void OnStart()
    {
        var main = Stage.FindWithTag("MainCamera")?.Get<Camera>();
        var ui = Stage.FindWithTag("UiCamera");
        main?.Enabled = false;
        ui?.ActiveSelf = false;
        After(Get<Animator>()?.Clip?.Length ?? 0, () =>
        {
            if (main.Alive()) main.Enabled = true;
            if (ui.Alive()) ui.ActiveSelf = true;
            Object.Destroy();
        });
    }
}

/// <summary>Slides a region of the map in from the side; nothing can be touched meanwhile.</summary>
public sealed class MapEntrance : Component
{
    public float Duration { get; set; } = 0.2f;

    /// <summary>World units.</summary>
    public float Distance { get; set; } = 5;

    /// <summary>Slow at both ends.</summary>
    public static float Ease(float x) => x * x / (2 * (x * x - x) + 1);

    /// <param name="region">What is moved; it ends where it stands now.</param>
    /// <param name="direction">1 from the left, -1 from the right.</param>
    /// <param name="onEntered">Called in any case.</param>
    public IEnumerator<Wait> Play(SceneObject region, float direction, Action onEntered)
    {
        var cover = new Cover(unseen: true);
        var place = region.Transform.Position;
        try
        {
            var moving = Utils.LerpWithEase(Clock, -direction * Distance, 0, Duration, away =>
            {
                if (region.Alive()) region.Transform.Position = place + new Vector3(away, 0, 0);
            }, Ease);
            while (moving.MoveNext()) yield return moving.Current;
        }
        finally
        {
            if (region.Alive()) region.Transform.Position = place;
            cover.Dispose();
            onEntered();
        }
    }
}
