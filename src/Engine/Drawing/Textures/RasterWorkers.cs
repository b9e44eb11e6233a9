using System.Collections.Concurrent;

namespace Trillium.Engine;

/// <summary>Rasterizes artworks on worker threads: first letters, then pictures, and last the pictures preloaded for later.</summary>
sealed class RasterWorkers
{
    static readonly int maxWorkers = Math.Max(1, Environment.ProcessorCount - 1);

    readonly PriorityQueue<CachedTexture, (bool IsLowPriority, bool IsPicture, int Number)> requests = new();
    readonly ConcurrentQueue<(CachedTexture Texture, Raster Raster)> finished = new();
    int workerCount, requestNumber;

    /// <summary>Whether nothing is being drawn. Finished textures may still have to be taken.</summary>
    public bool IsIdle
    {
        get
        {
            lock (requests) return workerCount == 0;
        }
    }

    /// <summary>Whether textures are being drawn, or finished ones have not been taken yet.</summary>
    public bool IsBusy => !IsIdle || !finished.IsEmpty;

    public void Request(CachedTexture texture, bool isLowPriority)
    {
        lock (requests)
        {
            requests.Enqueue(texture, (isLowPriority, texture.Artwork is not LetterArtwork, requestNumber++));
            if (workerCount == maxWorkers) return;
            workerCount++;
        }
        Task.Run(Work);
    }

    /// <summary>Draws a texture on the caller's thread.</summary>
    public void DrawNow(CachedTexture texture)
    {
        texture.IsRequested = true;
        finished.Enqueue((texture, Draw(texture)));
    }

    /// <summary>Removes all waiting requests. Those in progress will still finish.</summary>
    public void Clear()
    {
        lock (requests) requests.Clear();
    }

    /// <summary>Returns the next finished texture that is still needed.</summary>
    public bool TryTake(out (CachedTexture Texture, Raster Raster) result)
    {
        while (finished.TryDequeue(out result))
        {
            if (result.Texture.IsRequested) return true;
            result.Raster.Dispose();
        }
        return false;
    }

    void Work()
    {
        while (TakeRequest() is { } texture) finished.Enqueue((texture, Draw(texture)));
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

    /// <summary>Returns the next request. If there is none, returns null, and the calling worker must end.</summary>
    CachedTexture? TakeRequest()
    {
        lock (requests)
        {
            if (requests.TryDequeue(out var texture, out _)) return texture;
            workerCount--;
            return null;
        }
    }
}
