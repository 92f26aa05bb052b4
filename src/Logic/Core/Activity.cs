namespace Ostrel.Logic.Core;

/// <summary>
/// A step of a scripted sequence. Its work sets <see cref="Finished"/> when it is done; then the steps that follow start.
/// </summary>
public sealed class Activity(string name)
{
    private readonly List<Activity> onCompleteActivities = [];
    private readonly List<Activity> onSkipActivities = [];

    public string Name { get; set; } = name;
    public bool Finished { get; set; }

    /// <summary>The manager that the step was last run under; its followers run under the same.</summary>
    public ActivityManager? ActivityManager { get; private set; }

    public Action? RunAction { get; set; }
    public Action? SkipAction { get; set; }
    public Action? UpdateAction { get; set; }
    public Action? CompleteAction { get; set; }

    public Activity Run(ActivityManager? manager)
    {
        if (manager is not null)
        {
            manager.Add(this);
            ActivityManager = manager;
        }
        RunAction?.Invoke();
        return this;
    }

    public void Update()
    {
        UpdateAction?.Invoke();
        if (!Finished) return;
        CompleteAction?.Invoke();
        Start(onCompleteActivities);
    }

    /// <summary>Starts what follows a skip and gives up what would follow the completion.</summary>
    public void Skip()
    {
        onCompleteActivities.Clear();
        CompleteAction = null;
        Start(onSkipActivities);
        SkipAction?.Invoke();
    }

    /// <summary>Adds steps that start together on completion; returns the last, so that a chain reads first.SetNext(second).SetNext(third).</summary>
    public Activity SetNext(params Activity[] activities)
    {
        onCompleteActivities.AddRange(activities);
        return activities[^1];
    }

    /// <summary>Adds steps that start when this one is skipped; returns the last.</summary>
    public Activity SetSkip(params Activity[] activities)
    {
        onSkipActivities.AddRange(activities);
        return activities[^1];
    }

    private void Start(List<Activity> followers)
    {
        for (var i = 0; i < followers.Count; i++) followers[i].Run(ActivityManager);
        followers.Clear();
    }
}

/// <summary>Updates the running steps once per frame and drops the finished ones.</summary>
public sealed class ActivityManager
{
    public List<Activity> Activities { get; set; } = [];

    public void Add(Activity activity) => Activities.Add(activity);

    /// <summary>Steps that start during the pass are updated in it too.</summary>
    public void Update()
    {
        for (var i = 0; i < Activities.Count; i++)
        {
            Activities[i].Update();
            if (i < Activities.Count && Activities[i].Finished) Activities.RemoveAt(i--);
        }
    }
}
