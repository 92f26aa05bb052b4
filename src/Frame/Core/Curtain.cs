namespace Ostrel.Frame.Core;

/// <summary>Builds the game behind itself as soon as it has been seen; the game removes it.</summary>
public sealed class Curtain : BehaviourBase
{
    protected override void OnCreated() => StartTask(BuildGame());

    private static IEnumerator<Wait> BuildGame()
    {
        yield return Wait.EndOfFrame;
        yield return Wait.NextFrame;
        var root = Root.Instance;
        yield return Wait.Until(static () => Root.CanBoot);
        root.Boot();
    }
}
