using System.Collections.Concurrent;

namespace Trillium.Engine;

/// <summary>Draws textures on worker threads: first what is to be seen now, and of that the letters, which take no time; then what was
/// ordered in advance.</summary>
sealed class RasterWorkers
{
    static readonly int mostWorkers = Math.Max(1, Environment.ProcessorCount - 1);

    readonly PriorityQueue<CachedTexture, (bool IsPatient, bool IsPicture, int Number)> orders = new();
    readonly ConcurrentQueue<(CachedTexture Texture, Raster Raster)> drawn = new();
    int workers, orderNumber;

    public bool IsBusy
    {
        get
        {
            lock (orders) return workers > 0 || !drawn.IsEmpty;
        }
    }

    public void Order(CachedTexture texture, bool isPatient)
    {
        lock (orders)
        {
            orders.Enqueue(texture, (isPatient, texture.Artwork is not LetterArtwork, orderNumber++));
            if (workers == mostWorkers) return;
            workers++;
        }
        Task.Run(Work);
    }

    /// <summary>Draws a texture on the caller's thread.</summary>
    public void DrawNow(CachedTexture texture)
    {
        texture.IsOrdered = true;
        drawn.Enqueue((texture, Draw(texture)));
    }

    /// <summary>Forgets what was ordered; what is being drawn still comes.</summary>
    public void Clear()
    {
        lock (orders) orders.Clear();
    }

    /// <summary>The next one that is drawn, if it is still wanted.</summary>
    public bool TryTake(out (CachedTexture Texture, Raster Raster) work)
    {
        while (drawn.TryDequeue(out work))
        {
            if (work.Texture.IsOrdered) return true;
            work.Raster.Dispose();
        }
        return false;
    }

    void Work()
    {
        while (Next() is { } texture) drawn.Enqueue((texture, Draw(texture)));
    }

    static Raster Draw(CachedTexture texture)
    {
        try
        {
            return texture.Artwork.Draw(texture.Scale);
        }
        catch (Exception error)
        {
            Log.Error($"{texture.Artwork} was not drawn: {error}");
            return new(new(0, 0, 1, 1), 1, _ => { });
        }
    }

    CachedTexture? Next()
    {
        lock (orders)
        {
            if (orders.TryDequeue(out var texture, out _)) return texture;
            workers--;
            return null;
        }
    }
}
