using System.Numerics;
using System.Runtime.InteropServices;

namespace Trillium.Engine;

/// <summary>Caches the textures of artworks, each in the sizes in which it is shown. <see cref="RasterWorkers"/> draws requested textures, and
/// <see cref="TextureUpload"/> copies them to the graphics card.</summary>
sealed class TextureCache : IDisposable
{
    const int UploadedPixelsPerFrame = 1 << 20;
    /// <summary>Textures not used for this many frames are the first candidates for eviction when space is needed.</summary>
    const int MaxUnusedFrames = 600;
    /// <summary>If the memory limit cannot be met otherwise, textures not used for this many frames are evicted, too.</summary>
    const int MaxUnusedFramesAboveLimit = 60;
    /// <summary>Memory limits. The unit is one picture as large as the canvas. The second one applies while <see cref="KeepsUnused"/> is
    /// true.</summary>
    const int MemoryLimit = 12, LargeMemoryLimit = 64;
    const int MaxSharedAtlasSide = 4096;
    /// <summary>Stands for the last used frame of an atlas without textures.</summary>
    const int NoFrame = -1;

    readonly RasterWorkers workers = new();
    readonly Dictionary<Artwork, ArtworkTextures> texturesByArtwork = [];
    /// <summary>The preloaded artworks, and the scale of each on the canvas. 1 is its own size.</summary>
    readonly Dictionary<Artwork, float> preloaded = [];
    /// <summary>The atlases, the oldest first.</summary>
    readonly List<TextureAtlas> atlases = [];
    TextureUpload? upload;
    int frame = MaxUnusedFrames, lastBusyFrame = MaxUnusedFrames;
    int lastResizeFrame;
    float scale, nextScale;
    /// <summary>How many atlases, at the start of the list, were made for a previous window size.</summary>
    int outdatedAtlasCount;
    float outdatedScale;
    bool isCleanedUp, hasFreedAreas;
    SpacePainter? spacePainter;
    int lastSpacePainterFrame;

    /// <summary>An atlas that contains a <see cref="TextureAtlas.WhitePoint"/>.</summary>
    public TextureAtlas WhitePointAtlas => atlases.FindLast(atlas => atlas.WhitePoint is not null) ?? (field ??= TextureAtlas.CreateShared(4));

    /// <summary>Pixels per canvas unit, for new textures.</summary>
    public float Scale => scale;

    /// <summary>Whether the higher memory limit applies, so that unused textures are kept for longer than usual.</summary>
    public bool KeepsUnused { get; set { (field, isCleanedUp) = (value, false); } }

    public bool HasTextures => atlases.Count > 0;

    /// <summary>The side of most shared atlases, in pixels. Larger ones would delay a frame, because the memory of a new atlas is cleared at
    /// once.</summary>
    int AtlasSide => Math.Clamp((int)BitOperations.RoundUpToPowerOf2((uint)(Canvas.DesignSize.Y * scale)), 1024, MaxSharedAtlasSide);

    /// <summary>Whether all textures have been ready for some frames. Before that, artworks at rest may still request their exact size.</summary>
    public bool IsSettled => frame - lastBusyFrame > ArtworkTextures.RestingFrames;

    /// <summary>Returns the best texture for this scale, or null if there is none yet. Requests missing ones.</summary>
    public CachedTexture? FindOrRequest(Artwork artwork, float scale, float unzoomedScale, bool isTransient) =>
        GetOrAddTextures(artwork).Choose(scale, unzoomedScale, frame, isTransient);

    /// <summary>Returns the painter of the visible 3D space. The painter is disposed when the scale changes or no space is shown any more.</summary>
    public SpacePainter GetOrCreateSpacePainter(float scale)
    {
        lastSpacePainterFrame = frame;
        if (spacePainter?.HasScale(scale) == true) return spacePainter;
        spacePainter?.Dispose();
        return spacePainter = new(scale);
    }

    /// <summary>Requests a texture in advance, with low priority. <paramref name="relativeScale"/> is 1 for a picture in its own size.</summary>
    public void Preload(Artwork artwork, float relativeScale, float scale)
    {
        preloaded[artwork] = relativeScale;
        // It will be used soon: do not evict it first when space is needed.
        RequestInAdvance(artwork, relativeScale * scale).MarkUsed(frame);
    }

    /// <summary>Whether an artwork requested in advance no longer waits for its first texture.</summary>
    public bool IsPreloaded(Artwork artwork)
    {
        var textures = GetOrAddTextures(artwork).All;
        return textures.Any(texture => texture.Atlas is not null) || !textures.Any(texture => texture.IsRequested);
    }

    /// <summary>Draws a texture on the caller's thread. The next calls of <see cref="Step"/> upload it.</summary>
    public void PreloadNow(Artwork artwork, float scale) => workers.DrawNow(GetOrAddTextures(artwork).GetOrAdd(scale));

    /// <summary>Waits until all requested textures are drawn, or until the timeout. The next calls of <see cref="Step"/> upload them.</summary>
    public void FinishRequests(TimeSpan timeout) => SpinWait.SpinUntil(() => workers.IsIdle, timeout);

    public void Request(CachedTexture texture, bool isLowPriority = false)
    {
        texture.IsRequested = true;
        lastBusyFrame = frame;
        workers.Request(texture, isLowPriority);
    }

    /// <summary>Call it once per frame. Uploads finished textures, and evicts unused ones if space is needed. Returns whether textures used by the
    /// last frame may have been moved or deleted.</summary>
    /// <param name="scale">Pixels per canvas unit.</param>
    public bool Step(float scale)
    {
        frame++;
        hasFreedAreas = false;
        if (workers.IsBusy || upload is not null) (lastBusyFrame, isCleanedUp) = (frame, false);
        var remainingPixels = UploadedPixelsPerFrame;
        while (remainingPixels > 0 && (upload ??= StartUpload()) is { } currentUpload)
        {
            var (previousAtlas, previousSlot) = (currentUpload.Texture.Atlas, currentUpload.Texture.Slot);
            if (!currentUpload.Advance(ref remainingPixels)) continue;
            upload = null;
            if (previousAtlas is not null) FreeArea(previousAtlas, previousSlot);
        }

        if (spacePainter is not null && lastSpacePainterFrame < frame - 1)
        {
            spacePainter.Dispose();
            spacePainter = null;
        }
        UpdateScale(scale);
        if (IsSettled && !isCleanedUp) CleanUp();
        return hasFreedAreas;
    }

    public void Dispose()
    {
        spacePainter?.Dispose();
        foreach (var atlas in atlases) atlas.Dispose();
    }

    /// <summary>Returns a requested texture of the artwork. If there is none, requests one with low priority.</summary>
    CachedTexture RequestInAdvance(Artwork artwork, float scale)
    {
        var textures = GetOrAddTextures(artwork);
        return textures.All.FirstOrDefault(texture => texture.IsRequested) ?? textures.Request(scale, isLowPriority: true);
    }

    ArtworkTextures GetOrAddTextures(Artwork artwork)
    {
        if (artwork.Textures is { } known && known.Cache == this) return known;
        if (!texturesByArtwork.TryGetValue(artwork, out var found)) texturesByArtwork.Add(artwork, found = new(artwork, this));
        return artwork.Textures = found;
    }

    /// <summary>Begins to replace the textures when the window has kept a new size for some frames.</summary>
    void UpdateScale(float currentScale)
    {
        if (currentScale != nextScale) (nextScale, lastResizeFrame) = (currentScale, frame);
        if (currentScale == scale || (scale > 0 && frame - lastResizeFrame < ArtworkTextures.RestingFrames)) return;
        var previousScale = scale;
        scale = currentScale;
        if (previousScale == 0) return;
        CancelRequests();
        if (outdatedAtlasCount == 0) outdatedScale = previousScale;
        // The old textures are used until the new ones are ready. If the window has its old size again, they are kept.
        var hasOldSize = outdatedAtlasCount > 0 && scale == outdatedScale;
        outdatedAtlasCount = hasOldSize ? 0 : atlases.Count;
        lastBusyFrame = frame;
        isCleanedUp = false;
        foreach (var each in texturesByArtwork.Values)
            foreach (var texture in each.All) texture.IsRequested = hasOldSize && texture.Atlas is not null;
        foreach (var (artwork, relativeScale) in preloaded) RequestInAdvance(artwork, relativeScale * scale);
    }

    /// <summary>Cancels the requests for the previous window size. If textures for an even older size are still in use, deletes those for the
    /// previous size, to keep at most two sizes.</summary>
    void CancelRequests()
    {
        workers.Clear();
        upload?.Dispose();
        upload = null;
        if (outdatedAtlasCount == 0) return;
        foreach (var atlas in atlases[outdatedAtlasCount..]) DeleteWithTextures(atlas);
    }

    /// <summary>Deletes textures for a previous window size, then evicts unused ones until the memory limit is met.</summary>
    void CleanUp()
    {
        isCleanedUp = true;
        foreach (var atlas in atlases[..outdatedAtlasCount]) DeleteWithTextures(atlas);

        var maxBytes = (KeepsUnused ? LargeMemoryLimit : MemoryLimit) * Canvas.DesignSize.X * Canvas.DesignSize.Y * scale * scale
            * TextureAtlas.BytesPerPixel;
        if (atlases.Sum(atlas => atlas.Bytes) > maxBytes && MergeAtlases())
        {
            // Continue in the next frame.
            isCleanedUp = false;
            return;
        }
        var lastUsedFrames = atlases.ToDictionary(atlas => atlas, _ => NoFrame);
        foreach (var texture in texturesByArtwork.Values.SelectMany(each => each.All))
            if (texture.Atlas is { } atlas) lastUsedFrames[atlas] = Math.Max(lastUsedFrames[atlas], texture.LastUsedFrame);
        foreach (var atlas in atlases.OrderBy(atlas => lastUsedFrames[atlas]).ToList())
        {
            if (lastUsedFrames[atlas] != NoFrame && (lastUsedFrames[atlas] >= frame - 1 || atlases.Sum(atlas => atlas.Bytes) <= maxBytes)) continue;
            if (atlas.Packer is not null)
            {
                // Move textures that are needed soon to gaps on atlases in use.
                var needed = texturesByArtwork.Values.SelectMany(each => each.All).Where(texture => texture.Atlas == atlas && IsNeeded(texture));
                var others = atlases.Where(other => other.Packer is not null && lastUsedFrames[other] >= frame - 1);
                if (MoveTextures(atlas, needed.OrderBy(texture => texture.Slot.Height), others).Count > 0) continue;
            }
            DeleteWithTextures(atlas);
        }
        // Each remaining atlas contains textures that are needed. Evict the others, so that the next frames can merge the atlases.
        if (atlases.Sum(atlas => atlas.Bytes) > maxBytes) isCleanedUp = !FreeUnused(MaxUnusedFramesAboveLimit, keepsLast: false);
    }

    /// <summary>Whether a texture is visible, or was preloaded not long ago and may be needed at any moment.</summary>
    bool IsNeeded(CachedTexture texture) =>
        texture.LastUsedFrame >= frame - 1 || (texture.LastUsedFrame > frame - MaxUnusedFrames && preloaded.ContainsKey(texture.Artwork));

    /// <summary>Tries to move the textures of the emptiest atlas to gaps on the others. Returns whether the atlas was then deleted.</summary>
    bool MergeAtlases()
    {
        FreeUnused(MaxUnusedFrames, keepsLast: true);
        var texturesByAtlas = texturesByArtwork.Values.SelectMany(each => each.All).Where(texture => texture.Atlas?.Packer is not null)
            .ToLookup(texture => texture.Atlas!);
        long GetUsedBytes(TextureAtlas atlas) =>
            texturesByAtlas[atlas].Sum(texture => (long)texture.Slot.Width * texture.Slot.Height * TextureAtlas.BytesPerPixel);
        var shared = atlases.Where(atlas => atlas.Packer is not null).OrderBy(GetUsedBytes).ToList();
        // Gaps cannot be filled completely: count on only 70 % of them.
        if (shared.Count < 2 || GetUsedBytes(shared[0]) > 0.7f * shared.Skip(1).Sum(atlas => atlas.Bytes - GetUsedBytes(atlas))) return false;
        var emptiest = shared[0];
        var remaining = MoveTextures(emptiest, texturesByAtlas[emptiest].OrderByDescending(texture => texture.Slot.Height), shared.Skip(1).Reverse());
        // Textures that do not fit are deleted with the atlas. Keep it if one of them is needed.
        if (remaining.Exists(IsNeeded)) return false;
        DeleteWithTextures(emptiest);
        return true;
    }

    /// <summary>Moves textures from one atlas to gaps on others. Returns the textures that do not fit.</summary>
    List<CachedTexture> MoveTextures(TextureAtlas from, IEnumerable<CachedTexture> candidates, IEnumerable<TextureAtlas> others)
    {
        var remaining = candidates.ToList();
        foreach (var other in others)
        {
            List<(AtlasSlot From, AtlasSlot To)> moves = [];
            remaining.RemoveAll(texture =>
            {
                if (other.Packer!.TryAllocate(texture.Slot.Width, texture.Slot.Height) is not { } slot) return false;
                moves.Add((texture.Slot, slot));
                texture.SetSlot(other, slot);
                return true;
            });
            if (moves.Count > 0) other.Copy(from, CollectionsMarshal.AsSpan(moves));
            foreach (var (oldSlot, _) in moves) FreeArea(from, oldSlot);
        }
        return remaining;
    }

    void DeleteWithTextures(TextureAtlas atlas)
    {
        foreach (var each in texturesByArtwork.Values) each.RemoveTexturesOn(atlas);
        DisposeAtlas(atlas);
    }

    /// <summary>Frees an area of a shared atlas. Deletes an atlas for a single picture.</summary>
    void FreeArea(TextureAtlas atlas, AtlasSlot slot)
    {
        hasFreedAreas = true;
        if (atlas.Packer is { } packer) packer.Free(slot);
        else DisposeAtlas(atlas);
    }

    void DisposeAtlas(TextureAtlas atlas)
    {
        var index = atlases.IndexOf(atlas);
        atlases.RemoveAt(index);
        if (index < outdatedAtlasCount) outdatedAtlasCount--;
        atlas.Dispose();
        hasFreedAreas = true;
    }

    TextureUpload? StartUpload()
    {
        if (!workers.TryTake(out var result)) return null;
        var (texture, raster) = result;
        var side = AtlasSide;
        if (raster.Width * raster.Height > side * side / 4 || !TextureAtlas.Fits(side, raster))
        {
            var ownAtlas = new TextureAtlas(raster.Width, raster.Height);
            atlases.Add(ownAtlas);
            return new(texture, raster, ownAtlas, new(0, 0, raster.Width, raster.Height));
        }
        var allocated = TryAllocate(raster);
        if (allocated is null && atlases.Count > outdatedAtlasCount)
        {
            FreeUnused(MaxUnusedFrames, keepsLast: true);
            allocated = TryAllocate(raster);
        }
        while (allocated is null)
        {
            // The first atlas is smaller, because creating a large one takes time and the player sees nothing yet.
            atlases.Add(TextureAtlas.CreateShared(atlases.Count == 0 ? side / 2 : side));
            allocated = TryAllocate(raster);
        }
        return new(texture, raster, allocated.Value.Atlas, allocated.Value.Slot);
    }

    /// <summary>Evicts textures from shared atlases if they have been unused for this many frames. Returns whether there were any.</summary>
    /// <param name="keepsLast">Whether the last used texture of each artwork is kept. Those of letters and preloaded artworks are always
    /// kept.</param>
    bool FreeUnused(int frames, bool keepsLast)
    {
        var hasFreed = false;
        foreach (var (artwork, each) in texturesByArtwork)
        {
            var lastUsedTexture = keepsLast || artwork is LetterArtwork || preloaded.ContainsKey(artwork)
                ? each.All.MaxBy(texture => texture.Atlas is null ? -1 : texture.LastUsedFrame)
                : null;
            foreach (var texture in each.All.ToList())
            {
                if (texture == lastUsedTexture || texture.Atlas?.Packer is null || texture.LastUsedFrame > frame - frames) continue;
                // Textures for a previous window size are deleted together, once the new ones are ready.
                if (atlases.IndexOf(texture.Atlas) < outdatedAtlasCount) continue;
                FreeArea(texture.Atlas, texture.Slot);
                each.Remove(texture);
                hasFreed = true;
            }
        }
        return hasFreed;
    }

    (TextureAtlas Atlas, AtlasSlot Slot)? TryAllocate(Raster raster)
    {
        foreach (var atlas in atlases[outdatedAtlasCount..])
            if (atlas.Packer?.TryAllocate(raster.Width, raster.Height) is { } slot) return (atlas, slot);
        return null;
    }
}
