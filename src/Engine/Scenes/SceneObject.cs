using System.Diagnostics.CodeAnalysis;

namespace Ostrel.Engine.Scenes;

/// <summary>
/// A named thing on the stage: a transform, components in order, children in order.
/// Its name is how others find it.
/// </summary>
public sealed class SceneObject
{
    private readonly List<SceneObject> children = [];
    private readonly List<Component> components = [];
    private bool isAssembled;
    private bool activeSelf = true;

    /// <summary>
    /// A fresh object. Unless <paramref name="assembling"/>, it is on the stage at once; otherwise its tree is filled
    /// first and comes alive in one piece with <see cref="Awaken"/>.
    /// </summary>
    public SceneObject(Stage stage, string name, SceneObject? parent = null, bool isRect = false, bool assembling = false)
    {
        Stage = stage;
        Name = name;
        Transform = isRect ? new RectTransform(this) : new Transform(this);
        Layer = isRect ? ObjectLayers.UI : ObjectLayers.Default;
        Number = stage.NextNumber();
        isAssembled = !assembling;
        IsActive = !assembling && (parent is null || parent.IsActive);
        Parent = parent;
        if (parent is not null) parent.children.Add(this);
        else if (!assembling) stage.AddTop(this);
        stage.OrderChanged();
        FollowIntoGrave();
    }

    public Stage Stage { get; }

    public string Name { get; set; }

    public string Tag { get; set; } = "";

    /// <summary>Cameras choose by layer what they show; see <see cref="ObjectLayers"/>.</summary>
    public int Layer { get; set; }

    /// <summary>Unique for the life of the stage.</summary>
    public int Number { get; }

    public Transform Transform { get; }

    /// <summary>The transform of an object of the user interface.</summary>
    public RectTransform Rect => (RectTransform)Transform;

    public SceneObject? Parent { get; private set; }

    public Members<SceneObject> Children => new(children);

    public Members<Component> Components => new(components);

    public bool IsDestroyed { get; private set; }

    /// <summary>Stays when scenes are replaced, with everything below it. Set on top-level objects.</summary>
    public bool KeepAcrossScenes { get; set; }

    /// <summary>The object's own switch.</summary>
    public bool ActiveSelf
    {
        get => activeSelf;
        set
        {
            if (activeSelf == value) return;
            activeSelf = value;
            FollowParentState();
        }
    }

    /// <summary>True when it and everything above it is switched on.</summary>
    public bool IsActive { get; private set; }

    public int SiblingIndex
    {
        get => Siblings.IndexOf(this);
        set
        {
            var siblings = Siblings;
            siblings.Remove(this);
            siblings.Insert(Math.Clamp(value, 0, siblings.Count), this);
            Stage.OrderChanged();
        }
    }

    /// <summary>The names from the topmost object down to this one: "Top/Window/Panel".</summary>
    public string Path => Parent is null ? Name : $"{Parent.Path}/{Name}";

    private List<SceneObject> Siblings => Parent is null ? Stage.TopObjects : Parent.children;

    /// <summary>Hangs the object below another one, or on the top level with null, as the last child.</summary>
    public void SetParent(SceneObject? parent, bool keepWorldPlace = true)
    {
        for (var above = parent; above is not null; above = above.Parent)
        {
            if (above == this) throw new ArgumentException($"{Name} cannot hang below itself", nameof(parent));
        }

        var (place, rotation, scale) = keepWorldPlace ? (Transform.Position, Transform.Rotation, Transform.WorldScale) : default;
        Siblings.Remove(this);
        Parent = parent;
        if (parent is not null) parent.children.Add(this);
        else if (isAssembled) Stage.AddTop(this);
        Transform.Moved();
        if (keepWorldPlace)
        {
            var above = parent?.Transform.WorldScale ?? System.Numerics.Vector2.One;
            Transform.LocalScale = new(Divide(scale.X, above.X), Divide(scale.Y, above.Y), Transform.LocalScale.Z);
            Transform.Rotation = rotation;
            Transform.Position = place;
        }

        Stage.OrderChanged();
        FollowParentState();
        FollowIntoGrave();

        static float Divide(float value, float by) => by == 0 ? value : value / by;
    }

    public T Add<T>() where T : Component, new() => (T)Add(new T());

    /// <summary>The one that it has, or a new one.</summary>
    public T GetOrAdd<T>() where T : Component, new() => Get<T>() ?? Add<T>();

    /// <summary>Adds a component; on the stage its created hook runs inside this call.</summary>
    public Component Add(Component component)
    {
        component.Object = this;
        components.Add(component);
        if (isAssembled)
        {
            Create(component);
            component.FollowActiveState();
        }

        if (IsDestroyed) Stage.BuryAtEndOfFrame(component);
        return component;
    }

    /// <summary>Brings an assembled tree to life: created hooks from the top down, then enabled hooks.</summary>
    public void Awaken() => Awaken([this]);

    /// <summary>Brings several trees to life together: each finds the others from its first created hook on.</summary>
    public static void Awaken(IReadOnlyList<SceneObject> trees)
    {
        if (trees.Count == 0) return;

        // Hooks may move parts elsewhere before their own turn, and awaken more, which then stands behind these.
        var awakening = trees[0].Stage.Awakening;
        var first = awakening.Count;
        foreach (var tree in trees)
        {
            if (tree.Parent is null) tree.Stage.AddTop(tree);
            tree.MarkAssembled(awakening);
        }

        var end = awakening.Count;
        for (var i = first; i < end; i++) Create(awakening[i]);
        for (var i = first; i < end; i++) awakening[i].FollowActiveState();
        awakening.RemoveRange(first, end - first);
    }

    /// <summary>
    /// The object reads as gone at once, with everything below it; it leaves its parent and runs its destroyed hooks at
    /// the end of the frame.
    /// </summary>
    public void Destroy()
    {
        if (IsDestroyed) return;
        MarkDestroyed();
        Stage.BuryAtEndOfFrame(this);
    }

    public void DestroyNow()
    {
        if (!IsDestroyed) MarkDestroyed();
        Bury();
    }

    /// <summary>Ends all tasks of this object and of those below it, as when it goes back to a pool.</summary>
    public void StopTasks()
    {
        foreach (var component in components) component.StopTasks();
        foreach (var child in children) child.StopTasks();
    }

    /// <summary>The first component of the type (a class or an interface) on this object.</summary>
    public T? Get<T>() where T : class
    {
        foreach (var component in components)
        {
            if (component is T found && !component.IsDestroyed) return found;
        }

        return null;
    }

    /// <summary>The first component of the type on this object or below it, depth first.</summary>
    public T? InChildren<T>(bool includeInactive = false) where T : class
    {
        if (IsDestroyed || (!includeInactive && !IsActive)) return null;
        if (Get<T>() is { } own) return own;
        foreach (var child in children)
        {
            if (child.InChildren<T>(includeInactive) is { } found) return found;
        }

        return null;
    }

    public List<T> AllInChildren<T>(bool includeInactive = false) where T : class
    {
        var found = new List<T>();
        AllInChildren(found, includeInactive);
        return found;
    }

    /// <summary>Appends every component of the type on this object and below it, depth first.</summary>
    public void AllInChildren<T>(List<T> found, bool includeInactive = false) where T : class
    {
        if (IsDestroyed || (!includeInactive && !IsActive)) return;
        foreach (var component in components)
        {
            if (component is T match && !component.IsDestroyed) found.Add(match);
        }

        foreach (var child in children) child.AllInChildren(found, includeInactive);
    }

    /// <summary>The nearest component of the type on this object or above it.</summary>
    public T? InParents<T>() where T : class
    {
        for (var at = this; at is not null; at = at.Parent)
        {
            if (at.Get<T>() is { } found) return found;
        }

        return null;
    }

    /// <summary>Whether it is that object or stands somewhere below it.</summary>
    public bool IsWithin(SceneObject? whole)
    {
        var at = this;
        while (at is not null && at != whole) at = at.Parent;
        return at is not null;
    }

    /// <summary>A direct child by name, or a descendant by its path "a/b/c".</summary>
    public SceneObject? Child(string path)
    {
        var at = this;
        foreach (var part in path.AsSpan().Split('/'))
        {
            at = at.DirectChild(path.AsSpan(part));
            if (at is null) return null;
        }

        return at;
    }

    /// <summary>The first descendant of that name, depth first, inactive ones included; itself excluded.</summary>
    public SceneObject? FindDeep(string name)
    {
        foreach (var child in children)
        {
            if (child.IsDestroyed) continue;
            if (child.Name == name) return child;
            if (child.FindDeep(name) is { } found) return found;
        }

        return null;
    }

    public override string ToString() => Path;

    internal void MarkDestroyed()
    {
        IsDestroyed = true;
        Stage.Tasks.ForgetDelayed(this);
        foreach (var component in components) component.MarkDestroyed();
        foreach (var child in children.ToArray())
        {
            if (!child.IsDestroyed) child.MarkDestroyed();
        }
    }

    internal void Bury()
    {
        if (!Siblings.Remove(this)) return;
        Stage.OrderChanged();
        RunDestroyedHooks();
    }

    internal bool Forget(Component component) => components.Remove(component);

    internal void FollowParentState()
    {
        if (!isAssembled) return;
        var active = activeSelf && (Parent is null || Parent.IsActive);
        if (active != IsActive)
        {
            IsActive = active;
            Stage.OrderChanged();
        }

        VisitAll(components, static component => component.FollowActiveState());
        VisitAll(children, static child => child.FollowParentState());
    }

    /// <summary>
    /// In order, while hooks add, remove or move what is visited: then it begins anew, which changes nothing for those
    /// who had their turn.
    /// </summary>
    private static void VisitAll<T>(List<T> all, Action<T> visit) where T : class
    {
        for (var i = 0; i < all.Count; i++)
        {
            var one = all[i];
            visit(one);
            if (i >= all.Count || all[i] != one) i = -1;
        }
    }

    /// <summary>What is put below a destroyed object goes at the end of the frame, too.</summary>
    private void FollowIntoGrave()
    {
        if (Parent is { IsDestroyed: true }) Stage.BuryAtEndOfFrame(this);
    }

    private SceneObject? DirectChild(ReadOnlySpan<char> name)
    {
        foreach (var child in children)
        {
            if (!child.IsDestroyed && name.SequenceEqual(child.Name)) return child;
        }

        return null;
    }

    private void MarkAssembled(List<Component> awakening)
    {
        isAssembled = true;
        IsActive = activeSelf && (Parent is null || Parent.IsActive);
        awakening.AddRange(components);
        foreach (var child in children) child.MarkAssembled(awakening);
    }

    private static void Create(Component component)
    {
        if (component.WasCreated || component.IsDestroyed) return;
        component.WasCreated = true;
        component.Stage.ComponentCreated(component);
        component.Stage.Guard(component, Component.Creating);
    }

    private void RunDestroyedHooks()
    {
        if (!IsDestroyed) MarkDestroyed();
        IsActive = false;
        foreach (var component in components.ToArray()) component.RunDestroyedHooks();
        foreach (var child in children.ToArray()) child.RunDestroyedHooks();
    }
}

public static class Life
{
    /// <summary>False for null and for what was destroyed: the only way to test a kept reference.</summary>
    public static bool Alive([NotNullWhen(true)] this SceneObject? thing) => thing is { IsDestroyed: false };

    /// <inheritdoc cref="Alive(SceneObject?)"/>
    public static bool Alive([NotNullWhen(true)] this Component? thing) => thing is { IsDestroyed: false };
}
