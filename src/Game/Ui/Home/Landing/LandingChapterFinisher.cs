using Ostrel.Engine.Animation;

namespace Ostrel.Game.Ui.Home.Landing;

/// <summary>Celebrates a finished chapter once, when the player comes home: the next one opens, and he goes there through its portal.</summary>
public sealed class LandingChapterFinisher(LandingController landing, IDataSaver saver)
{
    /// <summary>Messages wait meanwhile.</summary>
    public bool IsPlaying { get; private set; }

    /// <summary>The last chapter celebrated. What was finished before this device knew the player counts as celebrated.</summary>
    public int GetLastFinishedChapter()
    {
        if (!saver.HasKey(KXUiConfig.DataKey.LastAnimFinshedChapter)) saver.Save(KXUiConfig.DataKey.LastAnimFinshedChapter, landing.Context.User.Progress.LeaguesFinished);
        return saver.GetInt(KXUiConfig.DataKey.LastAnimFinshedChapter);
    }

    public void CheckFinishedChapters()
    {
        var chapter = landing.Context.User.Progress.LeaguesFinished;
        if (IsPlaying || GetLastFinishedChapter() >= chapter || landing.GetLeagueItem(chapter) is not { } finished) return;
        Root.Instance.StartTask(PlayFinishChapterAnim(chapter, finished, landing.GetLeagueItem(chapter + 1)));
    }

    private IEnumerator<Wait> PlayFinishChapterAnim(int chapter, LandingLeagueItem finished, LandingLeagueItem? next)
    {
        var (sound, strip) = (Root.Instance.Sound, landing.View.scrollRect);
        SceneObject? portal = null;
        IsPlaying = true;
        var cover = new Cover(unseen: true);
        try
        {
            finished.Object.SiblingIndex = next?.Object.SiblingIndex ?? finished.Object.SiblingIndex;
            finished.SetCompletingState();
            next?.SetLockState();
            strip.CenterToItem(finished.Object, instant: true);
            yield return Wait.Seconds(0.7f);

            finished.PlayFinishedAnim();
            yield return Wait.Seconds(1);
            if (next is null)
            {
                saver.Save(KXUiConfig.DataKey.LastAnimFinshedChapter, chapter);
                landing.CenterToCurrent(instant: false);
                yield return Wait.Seconds(1);
                UiMessageBox.Say("STR_ALL_CHAPTERS_COMPLETED");
                yield break;
            }

            strip.CenterToItem(next.Object);
            yield return Wait.Seconds(1);
            portal = landing.View.newChapterUnlockedTemplate.Make(landing.Object.Parent);
            portal.Transform.LocalScale = Vector3.One;
            portal.Transform.Position = next.pnlContent.Transform.Position;
            sound.PlaySfx("LightBallEffect");
            yield return Wait.Seconds(1.5f);
            sound.PlaySfx("ChestOpen");
            next.SetUnlockingState();
            yield return Wait.Seconds(2);
            portal.Get<Animator>()!.SetTrigger("Zoom");
            yield return Wait.Seconds(1);
            sound.PlaySfx("PortalFlyThrough");
            yield return Wait.Seconds(1.1f);
            saver.Save(KXUiConfig.DataKey.LastAnimFinshedChapter, chapter);
            GoThroughPortal(chapter);
            yield return Wait.Seconds(0.3f);

            // The map still has a way to go; it takes the touches for itself.
            portal.Destroy();
            cover.Dispose();
            yield return Wait.Seconds(2.7f);
        }
        finally
        {
            if (portal.Alive()) portal.Destroy();
            cover.Dispose();
            IsPlaying = false;
        }
    }

    /// <summary>The map leaves the finished chapter for the next one; a map that was never seen begins there.</summary>
    private void GoThroughPortal(int chapter)
    {
        if (landing.Stage.Find<IMap>() is not { Initialized: true } map)
        {
            landing.ShowLeague(chapter + 1);
            return;
        }

        landing.ShowLeague(chapter);
        map.AnimateToNextRegion(instant: false);
    }
}
