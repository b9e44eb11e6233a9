namespace Trillium.Engine;

/// <summary>Keeps the prints of all that a window shows on the graphics card, each at the sizes at which it is seen.</summary>
sealed class Press : IDisposable
{
    const int SheetSize = 2048;
    const int PixelsPerFrame = 1 << 20;
    /// <summary>What was not seen for so many frames may go when room is needed.</summary>
    const int ForgottenFrames = 600;
    const int MostLargePixels = 48 << 20;

    readonly Workshop workshop = new();
    readonly Dictionary<Artwork, Prints> prints = [];
    readonly List<Sheet> shared = [];
    readonly List<Print> large = [];
    Delivery? delivery;
    int frame = ForgottenFrames, lastBusyFrame = ForgottenFrames;

    /// <summary>A sheet from whose white point plain areas are filled.</summary>
    public Sheet Plain => shared.Count > 0 ? shared[0] : field ??= Sheet.Dot();

    /// <summary>Whether anything drawn by us can be seen yet.</summary>
    public bool HasPrints => shared.Count + large.Count > 0;

    /// <summary>Whether all that was asked for can be seen, for so long that no resting picture still waits for a print of its own size.</summary>
    public bool IsDone => frame - lastBusyFrame > Prints.RestingFrames;

    /// <summary>The print that shows an artwork best at this scale, or none yet.</summary>
    public Print? Find(Artwork artwork, float scale, float restingScale, bool isFleeting) =>
        PrintsOf(artwork).Choose(scale, restingScale, frame, isFleeting);

    /// <summary>Has a print made before it is needed, after all those that are needed now.</summary>
    public Print Prepare(Artwork artwork, float scale)
    {
        var found = PrintsOf(artwork);
        return found.All.FirstOrDefault(print => print.IsOrdered) ?? found.Order(scale, isPatient: true);
    }

    public void Order(Print print, bool isPatient = false)
    {
        print.IsOrdered = true;
        lastBusyFrame = frame;
        workshop.Order(print, isPatient);
    }

    /// <summary>Once a frame: takes what was drawn meanwhile to the graphics card, as far as the frame's time allows.</summary>
    public void Step()
    {
        frame++;
        if (workshop.IsBusy || delivery is not null) lastBusyFrame = frame;
        var pixels = PixelsPerFrame;
        while (pixels > 0 && (delivery ?? Next()) is { } next) delivery = next.Advance(ref pixels) ? null : next;
    }

    public void Dispose()
    {
        foreach (var sheet in shared) sheet.Dispose();
        foreach (var print in large) print.Sheet?.Dispose();
    }

    Prints PrintsOf(Artwork artwork)
    {
        if (!prints.TryGetValue(artwork, out var found)) prints.Add(artwork, found = new(artwork, this));
        return found;
    }

    Delivery? Next()
    {
        if (!workshop.TryTake(out var work)) return null;
        var (print, raster) = work;
        if (Math.Max(raster.Width, raster.Height) > SheetSize / 2)
        {
            MakeRoomForLarge();
            large.Add(print);
            return new(print, raster, new(raster.Width, raster.Height), default);
        }
        var place = Place(raster);
        if (place is null && shared.Count > 0)
        {
            Forget();
            place = Place(raster);
        }
        while (place is null)
        {
            // The first is small, for it takes its time and the player has seen nothing yet.
            shared.Add(Sheet.Shared(shared.Count == 0 ? SheetSize / 4 : SheetSize));
            place = Place(raster);
        }
        return new(print, raster, place.Value.Sheet, place.Value.Spot);
    }

    (Sheet Sheet, Spot Spot)? Place(Raster raster)
    {
        foreach (var sheet in shared)
            if (sheet.Shelves!.Place(raster.Width, raster.Height) is { } spot) return (sheet, spot);
        return null;
    }

    /// <summary>Frees the prints that nobody sees any more; of each artwork the one seen last stays, so that it can show at once.</summary>
    void Forget()
    {
        foreach (var each in prints.Values)
        {
            var kept = each.All.MaxBy(print => print.Sheet is null ? -1 : print.LastFrame);
            foreach (var print in each.All.ToList())
            {
                if (print == kept || print.Sheet?.Shelves is not { } shelves || print.LastFrame > frame - ForgottenFrames) continue;
                shelves.Free(print.Spot);
                each.Drop(print);
            }
        }
    }

    /// <summary>Large prints have a sheet each; those that were not seen for longest go, but none that can be seen.</summary>
    void MakeRoomForLarge()
    {
        var pixels = large.Sum(print => print.Sheet is { } sheet ? sheet.Width * sheet.Height : 0);
        foreach (var print in large.Where(print => print.Sheet is not null && print.LastFrame < frame - 1).OrderBy(print => print.LastFrame).ToList())
        {
            if (pixels < MostLargePixels) return;
            pixels -= print.Sheet!.Width * print.Sheet.Height;
            print.Sheet.Dispose();
            large.Remove(print);
            prints[print.Artwork].Drop(print);
        }
    }
}
