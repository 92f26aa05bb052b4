using System.Collections.Concurrent;
using Ostrel.Engine.Animation.Tweens;
using Ostrel.Engine.Graphics;
using Ostrel.Engine.Input;
using Ostrel.Engine.Ui;

namespace Ostrel.Engine.Scenes;

/// <summary>The steps of a frame at which other parts of the engine do their work.</summary>
public enum FramePhase
{
    /// <summary>Reading devices and delivering pointer events, before any update.</summary>
    Input,

    Draw,
}

/// <summary>
/// Everything that is alive: the loaded scenes with their objects, the clock and the running tasks.
/// Works the same with and without a window; <see cref="Step"/> is one frame.
/// </summary>
public sealed class Stage
{
    private static readonly ConcurrentDictionary<Type, Hooks> HooksOf = new();

    private readonly List<Action>[] phases = [[], []];
    private readonly UpdateList updates = new();
    private readonly UpdateList animations = new();
    private readonly UpdateList lateUpdates = new();
    private readonly UpdateList layouts = new();
    private readonly List<Component> toStart = [];
    private readonly List<object> toBury = [];
    private readonly ConcurrentQueue<Action> posted = new();
    private readonly IEngineLog log;
    private int lastNumber;

    public Stage(IEngineLog log, TimeProvider? wall = null)
    {
        this.log = log;
        Clock = new Clock(wall ?? TimeProvider.System);
        Tasks = new TaskRunner(this);
        Tweens = new TweenRunner(this);
        Pointers = new Pointers(this);
        Focus = new Focus(this);
        Painter = new Painter(this);
    }

    [Flags]
    private enum Hooks
    {
        None = 0,
        Update = 1,
        Animate = 2,
        LateUpdate = 4,
        Layout = 8,
    }

    public Clock Clock { get; }

    public IEngineLog Log => log;

    /// <summary>In pixels; without a window, that of the reference picture.</summary>
    public Vector2 ScreenSize { get; set; } = new(1280, 720);

    /// <summary>Mouse and keyboard in this frame.</summary>
    public Controls Controls { get; } = new();

    public Pointers Pointers { get; }

    /// <summary>Which part of the user interface the keyboard works on.</summary>
    public Focus Focus { get; }

    /// <summary>Draws the stage; has its sprites and fonts.</summary>
    public Painter Painter { get; }

    /// <summary>The name of the scene loaded last.</summary>
    public string SceneName { get; private set; } = "";

    /// <summary>Changes whenever objects come, go, switch or change places; what is sorted by document order follows it.</summary>
    public int Order { get; private set; }

    /// <summary>The objects without a parent, in order.</summary>
    public Members<SceneObject> Top => new(TopObjects);

    public TweenRunner Tweens { get; }

    internal TaskRunner Tasks { get; }

    internal List<SceneObject> TopObjects { get; } = [];

    /// <summary>Components of trees that are coming to life, in the order of their created hooks.</summary>
    internal List<Component> Awakening { get; } = [];

    public void On(FramePhase phase, Action work) => phases[(int)phase].Add(work);

    /// <summary>Runs the work on the main thread at the start of the next frame; callable from any thread.</summary>
    public void Post(Action work) => posted.Enqueue(work);

    /// <summary>From now on what is awaited on this thread goes on in a frame of the stage.</summary>
    public void TakeThread() => SynchronizationContext.SetSynchronizationContext(new FrameContext(this));

    /// <summary>One frame of so many seconds.</summary>
    public void Step(float seconds = 1 / 60f)
    {
        Clock.Advance(seconds);
        Controls.Read();
        RunPosted();
        Run(FramePhase.Input);
        StartComponents();
        updates.Run(Component.Updating);
        Tasks.Run();
        Tweens.Run();

        // What has been made in this frame is posed and laid out before it is seen.
        StartComponents();
        animations.Run(Component.Animating);
        lateUpdates.Run(Component.LateUpdating);
        layouts.Run(Component.LayingOut);
        Run(FramePhase.Draw);
        Tasks.RunEndOfFrame();
        BuryTheDead();
    }

    /// <summary>
    /// Replaces the loaded scene: what does not survive is destroyed at once, then <paramref name="build"/> puts the new
    /// scene's objects on the stage.
    /// </summary>
    public void ReplaceScene(string name, Action build)
    {
        foreach (var top in TopObjects.ToArray())
        {
            if (!top.KeepAcrossScenes) top.DestroyNow();
        }

        SceneName = name;
        build();
    }

    /// <summary>The first active object of that name in document order.</summary>
    public SceneObject? Find(string name) => FirstActive(Top, found => found.Name == name);

    public SceneObject? FindWithTag(string tag) => FirstActive(Top, found => found.Tag == tag);

    /// <summary>The first component of the type on an active object.</summary>
    public T? Find<T>() where T : class
    {
        foreach (var top in TopObjects)
        {
            if (top.InChildren<T>() is { } found) return found;
        }

        return null;
    }

    public List<T> FindAll<T>() where T : class
    {
        var found = new List<T>();
        foreach (var top in TopObjects) top.AllInChildren(found);
        return found;
    }

    public void Pause(bool paused) => Tell(paused ? Component.Pausing : Component.Resuming);

    public void Quit() => Tell(Component.Quitting);

    internal int NextNumber() => ++lastNumber;

    internal void OrderChanged() => Order++;

    internal void AddTop(SceneObject top)
    {
        if (!TopObjects.Contains(top)) TopObjects.Add(top);
        OrderChanged();
    }

    internal void ComponentCreated(Component component)
    {
        OrderChanged();
        var hooks = HooksOf.GetOrAdd(component.GetType(), FindHooks);
        if (hooks.HasFlag(Hooks.Update)) updates.Add(component);
        if (hooks.HasFlag(Hooks.Animate)) animations.Add(component);
        if (hooks.HasFlag(Hooks.LateUpdate)) lateUpdates.Add(component);
        if (hooks.HasFlag(Hooks.Layout)) layouts.Add(component);
    }

    internal void ComponentEnabled(Component component)
    {
        if (!component.HasStarted) toStart.Add(component);
        Guard(component, Component.Enabling);
    }

    internal void ComponentGone(Component component)
    {
        updates.Remove(component);
        animations.Remove(component);
        lateUpdates.Remove(component);
        layouts.Remove(component);
    }

    internal void BuryAtEndOfFrame(object dead) => toBury.Add(dead);

    /// <summary>Runs a hook; what it throws is logged and ends that call alone.</summary>
    internal void Guard(Component component, Action<Component> hook)
    {
        try
        {
            hook(component);
        }
        catch (Exception error)
        {
            Failed(component, error);
        }
    }

    internal void Failed(object where, Exception error) => log.Error(
        where is Component component ? $"{component.GetType().Name} of {component.Object.Path}" : $"{where}",
        error);

    private static Hooks FindHooks(Type type)
    {
        return Flag("OnUpdate", Hooks.Update)
            | Flag("OnAnimate", Hooks.Animate)
            | Flag("OnLateUpdate", Hooks.LateUpdate)
            | Flag("OnLayout", Hooks.Layout);

        Hooks Flag(string name, Hooks hook)
        {
            var method = type.GetMethod(
                name,
                System.Reflection.BindingFlags.Instance | System.Reflection.BindingFlags.NonPublic,
                []);
            return method!.DeclaringType == typeof(Component) ? Hooks.None : hook;
        }
    }

    private static SceneObject? FirstActive(Members<SceneObject> among, Func<SceneObject, bool> wanted)
    {
        foreach (var candidate in among)
        {
            if (!candidate.IsActive || candidate.IsDestroyed) continue;
            if (wanted(candidate)) return candidate;
            if (FirstActive(candidate.Children, wanted) is { } found) return found;
        }

        return null;
    }

    private void Run(FramePhase phase)
    {
        foreach (var work in phases[(int)phase])
        {
            try
            {
                work();
            }
            catch (Exception error)
            {
                Failed(phase, error);
            }
        }
    }

    private void RunPosted()
    {
        for (var count = posted.Count; count > 0 && posted.TryDequeue(out var work); count--)
        {
            try
            {
                work();
            }
            catch (Exception error)
            {
                Failed("posted work", error);
            }
        }
    }

    private void StartComponents()
    {
        for (var i = 0; i < toStart.Count; i++)
        {
            var component = toStart[i];
            if (component.HasStarted || !component.IsRunning) continue;
            component.HasStarted = true;
            Guard(component, Component.Starting);
        }

        toStart.Clear();
    }

    private void BuryTheDead()
    {
        // Destroyed hooks may destroy more; those go in the same frame.
        for (var i = 0; i < toBury.Count; i++)
        {
            if (toBury[i] is SceneObject thing) thing.Bury();
            else ((Component)toBury[i]).Bury();
        }

        toBury.Clear();
    }

    private void Tell(Action<Component> hook)
    {
        foreach (var component in FindAll<Component>()) Guard(component, hook);
    }

    private sealed class FrameContext(Stage stage) : SynchronizationContext
    {
        public override void Post(SendOrPostCallback work, object? state) => stage.Post(() => work(state));

        public override SynchronizationContext CreateCopy() => this;
    }

    /// <summary>Components in update order. Those added during a run have their turn in the next one.</summary>
    private sealed class UpdateList
    {
        private readonly List<Component?> entries = [];
        private readonly List<Component> added = [];
        private bool hasGaps;

        public void Add(Component component) => added.Add(component);

        public void Remove(Component component)
        {
            if (added.Remove(component)) return;
            var at = entries.IndexOf(component);
            if (at < 0) return;
            entries[at] = null;
            hasGaps = true;
        }

        public void Run(Action<Component> hook)
        {
            Settle();
            for (var i = 0; i < entries.Count; i++)
            {
                if (entries[i] is { IsRunning: true, HasStarted: true } component) component.Stage.Guard(component, hook);
            }
        }

        private void Settle()
        {
            if (hasGaps) entries.RemoveAll(static entry => entry is null);
            hasGaps = false;
            foreach (var component in added)
            {
                var at = entries.Count;
                while (at > 0 && entries[at - 1]!.Turn > component.Turn) at--;
                entries.Insert(at, component);
            }

            added.Clear();
        }
    }
}
