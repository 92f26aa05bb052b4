namespace Ostrel.Game.Battle.Effects;

/// <summary>Something that is seen or heard for a while. Its manager runs it, updates it once a frame and stops it.</summary>
public interface IEffect
{
    IEffectManager? EffectManager { get; set; }

    string Name { get; }

    /// <summary>By which it is found again; need not be the only one of that id.</summary>
    string Id { get; set; }

    /// <summary>The object that it belongs to.</summary>
    SceneObject? Owner { get; set; }

    /// <summary>Its own object, if it has one.</summary>
    SceneObject? Go { get; }

    bool IsRunning { get; }

    /// <summary>Stops when its owner dies; otherwise when he is gone.</summary>
    bool EndsWithOwner { get; }

    void Run();

    /// <param name="delta">Seconds since the last time; none pass while the battle is paused.</param>
    void Update(float delta);

    /// <summary>Ends it. False while something of it is still to be seen: then it is updated and stopped again in the next frame.</summary>
    bool Stop();
}
