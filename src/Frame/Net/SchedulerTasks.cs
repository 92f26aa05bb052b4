namespace Ostrel.Frame.Net;

public static class SchedulerTasks
{
    /// <summary>Goes on in the first frame in which the task has ended, on the thread of the game.</summary>
    public static void Follow<T>(this IScheduler scheduler, Task<T> task, Action<Task<T>> ended)
    {
        IScheduledAction? job = null;
        job = scheduler.Add(_ =>
        {
            if (!task.IsCompleted) return;
            scheduler.Remove(job!);
            ended(task);
        });
    }
}
