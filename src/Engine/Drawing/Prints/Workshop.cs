using System.Collections.Concurrent;

namespace Trillium.Engine;

/// <summary>Draws prints on worker threads: first what is to be seen now, then what was ordered in advance.</summary>
sealed class Workshop
{
    static readonly int mostWorkers = Math.Max(1, Environment.ProcessorCount - 1);

    readonly PriorityQueue<Print, (bool IsPatient, int Number)> orders = new();
    readonly ConcurrentQueue<(Print Print, Raster Raster)> drawn = new();
    int workers, orderNumber;

    public bool IsBusy
    {
        get
        {
            lock (orders) return workers > 0 || !drawn.IsEmpty;
        }
    }

    public void Order(Print print, bool isPatient)
    {
        lock (orders)
        {
            orders.Enqueue(print, (isPatient, orderNumber++));
            if (workers == mostWorkers) return;
            workers++;
        }
        Task.Run(Work);
    }

    public bool TryTake(out (Print Print, Raster Raster) work) => drawn.TryDequeue(out work);

    void Work()
    {
        while (Next() is { } print) drawn.Enqueue((print, Draw(print)));
    }

    static Raster Draw(Print print)
    {
        try
        {
            return print.Artwork.Draw(print.Scale);
        }
        catch (Exception error)
        {
            Log.Error($"{print.Artwork} was not drawn: {error}");
            return new(new(0, 0, 1, 1), 1, _ => { });
        }
    }

    Print? Next()
    {
        lock (orders)
        {
            if (orders.TryDequeue(out var print, out _)) return print;
            workers--;
            return null;
        }
    }
}
