namespace Trillium.Engine;

/// <summary>Keeps the textures of all that a window shows on the graphics card, each at the sizes at which it is seen.</summary>
sealed class TextureCache : IDisposable
{
    const int AtlasSize = 2048;
    const int PixelsPerFrame = 1 << 20;
    /// <summary>What was not seen for so many frames may go when room is needed.</summary>
    const int ForgottenFrames = 600;
    const int MostLargePixels = 48 << 20;

    readonly RasterWorkers workers = new();
    readonly Dictionary<Artwork, ArtworkTextures> textures = [];
    readonly List<TextureAtlas> shared = [];
    readonly List<CachedTexture> large = [];
    TextureUpload? upload;
    int frame = ForgottenFrames, lastBusyFrame = ForgottenFrames;

    /// <summary>A atlas from whose white point plain areas are filled.</summary>
    public TextureAtlas Plain => shared.Count > 0 ? shared[0] : field ??= TextureAtlas.Dot();

    /// <summary>Whether anything drawn by us can be seen yet.</summary>
    public bool HasTextures => shared.Count + large.Count > 0;

    /// <summary>Whether all that was asked for can be seen, for so long that no resting picture still waits for a texture of its own size.</summary>
    public bool IsDone => frame - lastBusyFrame > ArtworkTextures.RestingFrames;

    /// <summary>The texture that shows an artwork best at this scale, or none yet.</summary>
    public CachedTexture? Find(Artwork artwork, float scale, float restingScale, bool isFleeting) =>
        TexturesOf(artwork).Choose(scale, restingScale, frame, isFleeting);

    /// <summary>Has a texture made before it is needed, after all those that are needed now.</summary>
    public CachedTexture Prepare(Artwork artwork, float scale)
    {
        var found = TexturesOf(artwork);
        return found.All.FirstOrDefault(texture => texture.IsOrdered) ?? found.Order(scale, isPatient: true);
    }

    public void Order(CachedTexture texture, bool isPatient = false)
    {
        texture.IsOrdered = true;
        lastBusyFrame = frame;
        workers.Order(texture, isPatient);
    }

    /// <summary>Once a frame: takes what was drawn meanwhile to the graphics card, as far as the frame's time allows.</summary>
    public void Step()
    {
        frame++;
        if (workers.IsBusy || upload is not null) lastBusyFrame = frame;
        var pixels = PixelsPerFrame;
        while (pixels > 0 && (upload ?? Next()) is { } next) upload = next.Advance(ref pixels) ? null : next;
    }

    public void Dispose()
    {
        foreach (var atlas in shared) atlas.Dispose();
        foreach (var texture in large) texture.Atlas?.Dispose();
    }

    ArtworkTextures TexturesOf(Artwork artwork)
    {
        if (!textures.TryGetValue(artwork, out var found)) textures.Add(artwork, found = new(artwork, this));
        return found;
    }

    TextureUpload? Next()
    {
        if (!workers.TryTake(out var work)) return null;
        var (texture, raster) = work;
        if (Math.Max(raster.Width, raster.Height) > AtlasSize / 2)
        {
            MakeRoomForLarge();
            large.Add(texture);
            return new(texture, raster, new(raster.Width, raster.Height), default);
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
            shared.Add(TextureAtlas.Shared(shared.Count == 0 ? AtlasSize / 4 : AtlasSize));
            place = Place(raster);
        }
        return new(texture, raster, place.Value.Atlas, place.Value.Slot);
    }

    (TextureAtlas Atlas, AtlasSlot Slot)? Place(Raster raster)
    {
        foreach (var atlas in shared)
            if (atlas.Packer!.Place(raster.Width, raster.Height) is { } slot) return (atlas, slot);
        return null;
    }

    /// <summary>Frees the textures that nobody sees any more; of each artwork the one seen last stays, so that it can show at once.</summary>
    void Forget()
    {
        foreach (var each in textures.Values)
        {
            var kept = each.All.MaxBy(texture => texture.Atlas is null ? -1 : texture.LastFrame);
            foreach (var texture in each.All.ToList())
            {
                if (texture == kept || texture.Atlas?.Packer is not { } packer || texture.LastFrame > frame - ForgottenFrames) continue;
                packer.Free(texture.Slot);
                each.Drop(texture);
            }
        }
    }

    /// <summary>Large textures have an atlas each; those that were not seen for longest go, but none that can be seen.</summary>
    void MakeRoomForLarge()
    {
        var pixels = large.Sum(texture => texture.Atlas is { } atlas ? atlas.Width * atlas.Height : 0);
        foreach (var texture in large.Where(texture => texture.Atlas is not null && texture.LastFrame < frame - 1).OrderBy(texture => texture.LastFrame).ToList())
        {
            if (pixels < MostLargePixels) return;
            pixels -= texture.Atlas!.Width * texture.Atlas.Height;
            texture.Atlas.Dispose();
            large.Remove(texture);
            textures[texture.Artwork].Drop(texture);
        }
    }
}
