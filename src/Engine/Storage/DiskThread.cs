using System.Collections.Concurrent;

namespace Trillium.Engine;

/// <summary>Writes while the game goes on. No frame waits for the disk, and the disk does not wait until all pictures and music are made.</summary>
static class DiskThread
{
    static readonly BlockingCollection<Task> waiting = [];

    static DiskThread() => new Thread(Work) { IsBackground = true, Name = "Disk" }.Start();

    /// <summary>Does this after all that was asked for before.</summary>
    public static Task Run(Action write)
    {
        var task = new Task(write);
        waiting.Add(task);
        return task;
    }

    static void Work()
    {
        foreach (var task in waiting.GetConsumingEnumerable()) task.RunSynchronously();
    }
}
