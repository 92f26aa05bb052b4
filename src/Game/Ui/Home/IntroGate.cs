namespace Ostrel.Game.Ui.Home;

/// <summary>Holds the boot until the story has been told, when the game starts on this device for the first time.</summary>
public sealed class IntroGate : BehaviourBase
{
    private const string ShownKey = "IntroShown";

    protected override void OnCreated()
    {
        Root.CanBoot = false;
        StartTask(TellOnce());
    }

    protected override void OnDestroyed() => Root.CanBoot = true;

    private IEnumerator<Wait> TellOnce()
    {
        // The loading screen is seen first, and the game is built behind it.
        yield return Wait.EndOfFrame;
        yield return Wait.NextFrame;
        var saver = Root.Instance.DataSaver;
        if (!Root.Setup.SkipLessons && !saver.HasKey(ShownKey))
        {
            yield return Wait.For(StartTask(Root.Instance.Sound.LoadSoundDef()));
            var story = Root.Setup.Templates.Make("Prefabs/Ui/Intro", Object)!.Get<IntroStoryBoard>()!;
            yield return Wait.For(story.StartTask(story.Tell()));
        }

        // It is about the beginning: who has begun without it does not hear it later.
        saver.Save(ShownKey, 1);

        Root.CanBoot = true;
    }
}
