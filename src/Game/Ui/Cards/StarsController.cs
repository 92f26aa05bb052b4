using Ostrel.Engine.Animation;

namespace Ostrel.Game.Ui.Cards;

/// <summary>The stars of a card in a row. One that is earned flies in over everything beside it.</summary>
public sealed class StarsController : UiComponent
{
    private const float StarFlight = 2.4f;

    public List<SingleStar> StarList { get; set; } = [];

    /// <summary>Bursts when a star lands; off until then.</summary>
    public SceneObject? Particles { get; set; }

    public void SetStars(int stars)
    {
        for (var i = 0; i < StarList.Count; i++)
        {
            StarList[i].Animator?.Speed = 1;
            StarList[i].Fill.ActiveSelf = i < stars;
        }
    }

    /// <param name="starAdded">From 1.</param>
    public IEnumerator<Wait> PlayStarAddAnimation(int starAdded)
    {
        var star = StarList[starAdded - 1];
        star.Fill.ActiveSelf = true;
        star.SetToFront();
        star.Animator?.SetTrigger("play");
        star.Animator?.Enabled = true;
        yield return Wait.Seconds(StarFlight);
        star.SetToBack();
    }

    /// <summary>Whatever still moves is there at once.</summary>
    public void Finish()
    {
        foreach (var star in StarList) star.Animator?.Speed = 100;
    }

    public void PlayParticles()
    {
        Particles?.ActiveSelf = false;
        Particles?.ActiveSelf = true;
    }
}

/// <summary>One star; its first child is the filled picture.</summary>
public sealed class SingleStar : UiComponent, IClipEvents
{
    private const int InFrontOfWindow = 250;

    private StarsController starsController = null!;

    public Animator? Animator { get; private set; }

    public SceneObject Fill => Object.Children[0];

    void IClipEvents.OnClipEvent(ClipEvent happening, AnimationClip clip)
    {
        if (happening.Name == "start_particles") starsController.PlayParticles();
        else if (happening.Name == "finished") SetToBack();
    }

    public void SetToFront() =>
        UiManager.InsertCanvas(Fill).SortingOrder = (starsController.Object.InParents<Canvas>()?.SortingOrder ?? 0) + InFrontOfWindow;

    public void SetToBack() => Fill.Get<Canvas>()?.DestroyNow();

    protected override void OnCreated() => (Animator, starsController) = (Get<Animator>(), Object.InParents<StarsController>()!);
}
