using Ostrel.Engine.Animation;
using Ostrel.Frame.Ui.Windows;
using Ostrel.Game.Ui.Rewards;
using Ostrel.Logic.Definitions;

namespace Ostrel.Game.Ui.Home.Chapters;

/// <summary>Flies through the portal at the end of a chapter to the reward that lies behind it.</summary>
public sealed class FinishLeagueRewController : WindowController, IClipEvents
{
    private FinishChapterParams chapter = null!;

    public override void Init(object? param)
    {
        DestroyOnSceneLoad = false;
        chapter = (FinishChapterParams)param!;
        Context.SoundManager.PlaySfx("PortalFlyThrough");
    }

    /// <summary>Everything is white: the reward takes over, or what follows it when there is none.</summary>
    void IClipEvents.OnClipEvent(ClipEvent happening, AnimationClip clip)
    {
        if (happening.Name != "WhiteOut") return;
        Grants.Show(chapter.Reward, chapter.ChestVisual, chapter.OnWindowClose, stars: 1);
        Close();
    }

    /// <param name="Reward">What the player has received.</param>
    /// <param name="ChestVisual">The type of chest in which it lies.</param>
    /// <param name="OnWindowClose">What follows.</param>
    public sealed record FinishChapterParams(Reward Reward, string? ChestVisual, Action OnWindowClose);
}
