using System.Collections.Concurrent;

namespace Trillium.Engine;

/// <summary>Writes files on a thread of its own, because all thread-pool threads may be busy.</summary>
static class DiskThread
{
    static readonly BlockingCollection<Task> queue = [];

    static DiskThread() => new Thread(Work) { IsBackground = true, Name = "Disk" }.Start();

    /// <summary>Queues a write. Writes are done in order.</summary>
    public static Task Run(Action write)
    {
        var task = new Task(write);
        queue.Add(task);
        return task;
    }

    static void Work()
    {
        foreach (var task in queue.GetConsumingEnumerable()) task.RunSynchronously();
    }
}
