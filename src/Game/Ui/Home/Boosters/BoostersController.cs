namespace Ostrel.Game.Ui.Home.Boosters;

/// <summary>The boosters that run for the player, one below the other.</summary>
public sealed class BoostersController : UiComponent
{
    private readonly List<BoosterItemController> boosters = [];

    /// <summary>Other effects only count something.</summary>
    public static bool IsBooster(TimedUserEffect effect) => effect.EffectType == "monthly" || effect.EffectType.EndsWith("Boost", StringComparison.Ordinal);

    /// <summary>One of a kind that is running takes its place.</summary>
    public void AddBooster(TimedUserEffect effect)
    {
        var item = boosters.Find(item => item.BoosterEffect.EffectType == effect.EffectType);
        if (item is not null)
        {
            item.BoosterEffect = effect;
            return;
        }

        item = Root.Instance.Res.Instantiate<BoosterItemController>("Prefabs/Ui/Components/Menu/LandingScene/BoosterItem");
        item.Object.SetParent(Object, keepWorldPlace: false);
        item.Init(effect);
        boosters.Add(item);
    }

    protected override void OnCreated() => this.EverySecond(OnTimeTick);

    private void OnTimeTick()
    {
        if (!Object.IsActive) return;
        foreach (var item in boosters.ToArray())
        {
            if (item.RefreshBoosterCountdown()) continue;
            boosters.Remove(item);
            item.Object.Destroy();
        }
    }
}
