using System.Collections.Concurrent;

namespace Trillium.Engine;

/// <summary>Makes the prints of all that a window shows: worker threads draw them, and each frame takes some of the pixels to the graphics card.</summary>
sealed class Press : IDisposable
{
    const int SheetSize = 2048;
    const int PixelsPerFrame = 1 << 20;
    /// <summary>What was not seen for so many frames may go when room is needed.</summary>
    const int ForgottenFrames = 600;
    const int MostLargePrints = 6;

    static readonly int mostWorkers = Math.Max(1, Environment.ProcessorCount - 1);

    readonly Dictionary<Artwork, Prints> prints = [];
    readonly List<Sheet> sheets = [];
    readonly List<Print> large = [];
    readonly PriorityQueue<Print, (bool IsPatient, int Number)> orders = new();
    readonly ConcurrentQueue<(Print Print, Raster Raster)> drawn = new();
    Delivery? delivery;
    int workers, orderNumber;
    int frame = ForgottenFrames;

    public Press() => AddSheet();

    /// <summary>A sheet with a white corner, from which plain areas are filled.</summary>
    public Sheet Plain => sheets[0];

    /// <summary>Whether all that was asked for can be seen.</summary>
    public bool IsDone
    {
        get
        {
            lock (orders) return workers == 0 && orders.Count == 0 && drawn.IsEmpty && delivery is null;
        }
    }

    /// <summary>The print that shows an artwork best at this scale, or none yet.</summary>
    public Print? Find(Artwork artwork, float scale, float restingScale) => PrintsOf(artwork).Choose(scale, restingScale, frame);

    /// <summary>Has a print made before it is needed, after all those that are needed now.</summary>
    public Print Prepare(Artwork artwork, float scale)
    {
        var found = PrintsOf(artwork);
        return found.All.FirstOrDefault(print => print.IsOrdered) ?? found.Order(scale, isPatient: true);
    }

    public void Order(Print print, bool isPatient = false)
    {
        print.IsOrdered = true;
        lock (orders)
        {
            orders.Enqueue(print, (isPatient, orderNumber++));
            if (workers == mostWorkers) return;
            workers++;
        }
        Task.Run(Work);
    }

    /// <summary>Once a frame: takes what the workers have drawn to the graphics card, as far as the frame's time allows.</summary>
    public void Step()
    {
        frame++;
        var pixels = PixelsPerFrame;
        while (pixels > 0 && (delivery ?? Next()) is { } next) delivery = next.Advance(ref pixels) ? null : next;
    }

    public void Dispose()
    {
        foreach (var sheet in sheets) sheet.Dispose();
        foreach (var print in large) print.Sheet?.Dispose();
    }

    Prints PrintsOf(Artwork artwork)
    {
        if (!prints.TryGetValue(artwork, out var found)) prints.Add(artwork, found = new(artwork, this));
        return found;
    }

    void Work()
    {
        while (true)
        {
            Print? print;
            lock (orders)
            {
                if (!orders.TryDequeue(out print, out _))
                {
                    workers--;
                    return;
                }
            }
            drawn.Enqueue((print, print.Artwork.Draw(print.Scale)));
        }
    }

    Delivery? Next()
    {
        if (!drawn.TryDequeue(out var work)) return null;
        var (print, raster) = work;
        if (Math.Max(raster.Width, raster.Height) > SheetSize / 2)
        {
            MakeRoomForLarge();
            large.Add(print);
            return new(print, raster, new(raster.Width, raster.Height), default);
        }
        if (Place(raster) is not { } place)
        {
            Forget();
            place = Place(raster) ?? (AddSheet(), sheets[^1].Place(raster.Width, raster.Height)!.Value);
        }
        return new(print, raster, place.Sheet, place.Spot);
    }

    (Sheet Sheet, Spot Spot)? Place(Raster raster)
    {
        foreach (var sheet in sheets)
            if (sheet.Place(raster.Width, raster.Height) is { } spot) return (sheet, spot);
        return null;
    }

    Sheet AddSheet()
    {
        var sheet = new Sheet(SheetSize, SheetSize);
        sheet.Whiten();
        sheets.Add(sheet);
        return sheet;
    }

    /// <summary>Frees the prints that nobody sees any more; of each artwork the one seen last stays, so that it can show at once.</summary>
    void Forget()
    {
        foreach (var each in prints.Values)
        {
            var kept = each.All.MaxBy(print => print.Sheet is null ? -1 : print.LastFrame);
            foreach (var print in each.All.ToList())
            {
                if (print == kept || print.Sheet is not { } sheet || large.Contains(print) || print.LastFrame > frame - ForgottenFrames) continue;
                sheet.Free(print.Spot);
                each.Drop(print);
            }
        }
    }

    void MakeRoomForLarge()
    {
        while (large.Count >= MostLargePrints)
        {
            if (large.Where(print => print.Sheet is not null).MinBy(print => print.LastFrame) is not { Sheet: { } sheet } oldest) return;
            if (oldest.LastFrame >= frame - 1) return;
            sheet.Dispose();
            large.Remove(oldest);
            prints[oldest.Artwork].Drop(oldest);
        }
    }
}
