using Stonewake.Engine.Platform;

namespace Stonewake.Engine.Assets;

/// <summary>Loads on quiet threads, the most urgent first. Whoever needs a result now does the work itself.</summary>
internal sealed class LoadQueue : TaskScheduler
{
    private readonly Lock gate = new();
    private readonly PriorityQueue<Task, (int, long)> waiting = new();
    // Some processors stay free for the frame, the sound and the system: where all are busy, everything waits.
    private readonly int mostWorkers = Math.Max(1, Environment.ProcessorCount - 3);
    private int workers;
    private long count;
    private volatile bool isAwaited;

    /// <summary>The player waits until all is there. Then the picture, which hardly changes, doesn't have to go first.</summary>
    public bool IsAwaited { get => isAwaited; set => isAwaited = value; }

    /// <summary>Something is being loaded, or soon will be.</summary>
    public bool IsBusy
    {
        get { lock (gate) return workers > 0; }
    }

    public Task<Asset?> Add(Func<Asset?> load, int priority)
    {
        var task = new Task<Asset?>(load);
        // The caller of an urgent load runs it itself.
        if (priority != int.MaxValue) Add(task, -priority);
        return task;
    }

    public void Finish(Task<Asset?> task)
    {
        if (task.IsCompleted) return;
        TryRun(task, QuietThread.IsCurrent ? this : Default);
        task.Wait();
    }

    /// <summary>The pieces into which a running load has cut its work.</summary>
    protected override void QueueTask(Task task) => Add(task, int.MinValue);

    protected override bool TryExecuteTaskInline(Task task, bool taskWasPreviouslyQueued) => TryExecuteTask(task);

    protected override IEnumerable<Task> GetScheduledTasks()
    {
        lock (gate) return waiting.UnorderedItems.Select(static item => item.Element).ToArray();
    }

    private void Add(Task task, int order)
    {
        lock (gate)
        {
            waiting.Enqueue(task, (order, count++));
            if (workers == mostWorkers) return;
            workers++;
        }
        QuietThread.Start("Loading", Work, isAwaited);
    }

    private void Work()
    {
        while (true)
        {
            if (!isAwaited) QuietThread.StepBack();
            Task? next;
            lock (gate)
            {
                if (!waiting.TryDequeue(out next, out _))
                {
                    workers--;
                    return;
                }
            }
            if (next is Task<Asset?>) TryRun(next, this);
            else TryExecuteTask(next);
        }
    }

    private static void TryRun(Task task, TaskScheduler scheduler)
    {
        // Another thread may have been faster.
        if (task.Status != TaskStatus.Created) return;
        try { task.RunSynchronously(scheduler); }
        catch (InvalidOperationException) { }
    }
}
