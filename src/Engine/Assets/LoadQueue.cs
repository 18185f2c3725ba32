namespace Stonewake.Engine.Assets;

/// <summary>Loads on a few worker threads, the most urgent first. Whoever needs a result now does the work itself.</summary>
internal sealed class LoadQueue
{
    private readonly Lock gate = new();
    private readonly PriorityQueue<Task<Asset?>, (int, long)> waiting = new();
    private readonly int mostWorkers = Math.Max(1, Environment.ProcessorCount - 1);
    private int workers;
    private long count;

    public Task<Asset?> Add(Func<Asset?> load, int priority)
    {
        var task = new Task<Asset?>(load);
        // The caller of an urgent load runs it itself.
        if (priority == int.MaxValue) return task;
        lock (gate)
        {
            waiting.Enqueue(task, (-priority, count++));
            if (workers == mostWorkers) return task;
            workers++;
        }
        ThreadPool.UnsafeQueueUserWorkItem(_ => Work(), null);
        return task;
    }

    public void Finish(Task<Asset?> task)
    {
        if (task.IsCompleted) return;
        TryRun(task);
        task.Wait();
    }

    private void Work()
    {
        while (true)
        {
            Task<Asset?>? next;
            lock (gate)
            {
                if (!waiting.TryDequeue(out next, out _))
                {
                    workers--;
                    return;
                }
            }
            TryRun(next);
        }
    }

    private static void TryRun(Task<Asset?> task)
    {
        // Another thread may have been faster.
        if (task.Status != TaskStatus.Created) return;
        try { task.RunSynchronously(TaskScheduler.Default); }
        catch (InvalidOperationException) { }
    }
}
