using System.Numerics;
using System.Runtime.InteropServices;

namespace Trillium.Engine;

/// <summary>Keeps the textures of all that a window shows on the graphics card, each at the sizes at which it is seen. After a change of the
/// window's size new ones take the place of all.</summary>
sealed class TextureCache : IDisposable
{
    const int PixelsPerFrame = 1 << 20;
    /// <summary>What was not seen for this many frames may go when room is needed.</summary>
    const int ForgottenFrames = 600;
    /// <summary>Textures take no more memory than this many pictures of the whole canvas, unless more is seen at once or more is kept.</summary>
    const int MostCanvases = 16, MostKept = 64;
    const int LongestSide = 4096;
    /// <summary>Stands for the frame in which an atlas was last seen that holds nothing any more.</summary>
    const int Empty = -1;

    readonly RasterWorkers workers = new();
    readonly Dictionary<Artwork, ArtworkTextures> textures = [];
    /// <summary>What is made ahead, and at which share of its own size it will be seen.</summary>
    readonly Dictionary<Artwork, float> prepared = [];
    /// <summary>The oldest first.</summary>
    readonly List<TextureAtlas> atlases = [];
    TextureUpload? upload;
    int frame = ForgottenFrames, lastBusyFrame = ForgottenFrames;
    int lastResize;
    float scale, nextScale;
    /// <summary>Up to this place in the list atlases are for a former size of the window, and take nothing more.</summary>
    int outdated;
    float outdatedScale;
    bool isTidy, hasReleased;
    SpacePainter? space;
    int lastSpaceFrame;

    /// <summary>An atlas from whose white point plain areas are filled; a tiny one before there is any other.</summary>
    public TextureAtlas Plain => atlases.FindLast(atlas => atlas.White is not null) ?? (field ??= TextureAtlas.Shared(4));

    /// <summary>Pixels for each unit of the canvas for which textures are made.</summary>
    public float Scale => scale;

    /// <summary>Whether what was seen stays for much longer.</summary>
    public bool KeepsMore { get; set { (field, isTidy) = (value, false); } }

    /// <summary>Whether anything drawn by us can be seen yet.</summary>
    public bool HasTextures => atlases.Count > 0;

    /// <summary>The sides of an atlas are as long as the canvas is high: room for about half of all that is usually seen at a time. The memory of a
    /// new one is cleared within one frame, so that larger ones would hold it up.</summary>
    int AtlasSide => Math.Clamp((int)BitOperations.RoundUpToPowerOf2((uint)(Canvas.DesignSize.Y * scale)), 1024, LongestSide);

    /// <summary>Whether all that was asked for can be seen, for so long that no resting picture still waits for a texture of its own size.</summary>
    public bool IsDone => frame - lastBusyFrame > ArtworkTextures.RestingFrames;

    /// <summary>The texture that shows an artwork best at this scale, or none yet.</summary>
    public CachedTexture? Find(Artwork artwork, float scale, float restingScale, bool isFleeting) =>
        TexturesOf(artwork).Choose(scale, restingScale, frame, isFleeting);

    /// <summary>What draws the space that is seen, for as long as it is.</summary>
    public SpacePainter Space(float scale)
    {
        lastSpaceFrame = frame;
        if (space?.Fits(scale) == true) return space;
        space?.Dispose();
        return space = new(scale);
    }

    /// <summary>Has a texture made before it is needed, after all those that are needed now. It will be seen at this share of its own size.</summary>
    public CachedTexture Prepare(Artwork artwork, float share, float scale)
    {
        prepared[artwork] = share;
        var found = TexturesOf(artwork);
        var texture = found.All.FirstOrDefault(texture => texture.IsOrdered) ?? found.Order(share * scale, isPatient: true);
        // It will be seen soon: it must not be the first to go when room is needed.
        texture.See(frame);
        return texture;
    }

    /// <summary>Draws a texture on the caller's thread. The next <see cref="Step"/> uploads it.</summary>
    public void PrepareNow(Artwork artwork, float scale) => workers.DrawNow(TexturesOf(artwork).Add(scale));

    public void Order(CachedTexture texture, bool isPatient = false)
    {
        texture.IsOrdered = true;
        lastBusyFrame = frame;
        workers.Order(texture, isPatient);
    }

    /// <summary>Once a frame: takes what was drawn meanwhile to the graphics card, as far as the frame's time allows, and gives back what is not
    /// needed. Tells whether places that were seen may hold other pictures now.</summary>
    /// <param name="scale">Pixels for each unit of the canvas.</param>
    public bool Step(float scale)
    {
        frame++;
        hasReleased = false;
        if (workers.IsBusy || upload is not null) (lastBusyFrame, isTidy) = (frame, false);
        var pixels = PixelsPerFrame;
        while (pixels > 0 && (upload ??= Next()) is { } next)
        {
            var (former, slot) = (next.Texture.Atlas, next.Texture.Slot);
            if (!next.Advance(ref pixels)) continue;
            upload = null;
            if (former is not null) Release(former, slot);
        }

        if (space is not null && lastSpaceFrame < frame - 1)
        {
            space.Dispose();
            space = null;
        }
        Follow(scale);
        if (IsDone && !isTidy) Tidy();
        return hasReleased;
    }

    public void Dispose()
    {
        space?.Dispose();
        foreach (var atlas in atlases) atlas.Dispose();
    }

    ArtworkTextures TexturesOf(Artwork artwork)
    {
        if (artwork.Textures is { } known && known.Cache == this) return known;
        if (!textures.TryGetValue(artwork, out var found)) textures.Add(artwork, found = new(artwork, this));
        return artwork.Textures = found;
    }

    /// <summary>Goes over to another size of the window when that has settled.</summary>
    void Follow(float seen)
    {
        if (seen != nextScale) (nextScale, lastResize) = (seen, frame);
        if (seen == scale || (scale > 0 && frame - lastResize < ArtworkTextures.RestingFrames)) return;
        var former = scale;
        scale = seen;
        if (former == 0) return;
        GiveUp();
        if (outdated == 0) outdatedScale = former;
        // All is drawn anew, and until it is there, the old textures serve; unless they are for this very size.
        var isBack = outdated > 0 && scale == outdatedScale;
        outdated = isBack ? 0 : atlases.Count;
        lastBusyFrame = frame;
        isTidy = false;
        foreach (var each in textures.Values)
            foreach (var texture in each.All) texture.IsOrdered = isBack && texture.Atlas is not null;
        foreach (var (artwork, share) in prepared.ToList()) Prepare(artwork, share, scale);
    }

    /// <summary>Leaves what is still being made for a size that is no more. If that was itself to replace another size, all of it goes, and the
    /// last whole one serves on: however often the window changes, there are two at most.</summary>
    void GiveUp()
    {
        workers.Clear();
        upload?.Dispose();
        upload = null;
        if (outdated == 0) return;
        foreach (var atlas in atlases[outdated..]) Drop(atlas);
    }

    /// <summary>Once all that is seen is there.</summary>
    void Tidy()
    {
        isTidy = true;
        foreach (var atlas in atlases[..outdated]) Drop(atlas);

        var limit = (KeepsMore ? MostKept : MostCanvases) * Canvas.DesignSize.X * Canvas.DesignSize.Y * scale * scale * TextureAtlas.BytesAPixel;
        if (atlases.Sum(atlas => atlas.Bytes) > limit && Join())
        {
            // The next frame may join two more.
            isTidy = false;
            return;
        }
        var lastSeen = atlases.ToDictionary(atlas => atlas, _ => Empty);
        foreach (var texture in textures.Values.SelectMany(each => each.All))
            if (texture.Atlas is { } atlas) lastSeen[atlas] = Math.Max(lastSeen[atlas], texture.LastFrame);
        foreach (var atlas in atlases.OrderBy(atlas => lastSeen[atlas]).ToList())
        {
            if (lastSeen[atlas] != Empty && (lastSeen[atlas] >= frame - 1 || atlases.Sum(atlas => atlas.Bytes) <= limit)) continue;
            // What was prepared may come at any moment: it fills gaps beside what is seen.
            if (atlas.Packer is not null) MoveAway(atlas, PreparedOn(atlas), atlases.Where(other => other.Packer is not null && lastSeen[other] >= frame - 1));
            Drop(atlas);
        }
    }

    IEnumerable<CachedTexture> PreparedOn(TextureAtlas atlas) =>
        prepared.Keys.SelectMany(artwork => TexturesOf(artwork).All)
            .Where(texture => texture.Atlas == atlas && texture.LastFrame > frame - ForgottenFrames).OrderBy(texture => texture.Slot.Height);

    /// <summary>Takes what lies on the emptiest atlas to free places on the others and gives that one back, if they have room for it: nothing that
    /// was seen has to go while there are gaps.</summary>
    bool Join()
    {
        Forget();
        var held = textures.Values.SelectMany(each => each.All).Where(texture => texture.Atlas?.Packer is not null).ToLookup(texture => texture.Atlas!);
        long Used(TextureAtlas atlas) => held[atlas].Sum(texture => (long)texture.Slot.Width * texture.Slot.Height * TextureAtlas.BytesAPixel);
        var shared = atlases.Where(atlas => atlas.Packer is not null).OrderBy(Used).ToList();
        // Places never fit without gaps.
        if (shared.Count < 2 || Used(shared[0]) > 0.7f * shared.Skip(1).Sum(atlas => atlas.Bytes - Used(atlas))) return false;
        var emptiest = shared[0];
        var left = MoveAway(emptiest, held[emptiest].OrderByDescending(texture => texture.Slot.Height), shared.Skip(1).Reverse());
        // What finds no room would have been the next to go.
        if (left.Exists(texture => texture.LastFrame >= frame - 1)) return false;
        Drop(emptiest);
        return true;
    }

    /// <summary>Takes textures from one atlas to free places on others, in this order. Answers those that find no room.</summary>
    List<CachedTexture> MoveAway(TextureAtlas from, IEnumerable<CachedTexture> held, IEnumerable<TextureAtlas> others)
    {
        var left = held.ToList();
        foreach (var other in others)
        {
            List<(AtlasSlot From, AtlasSlot To)> moves = [];
            left.RemoveAll(texture =>
            {
                if (other.Packer!.Place(texture.Slot.Width, texture.Slot.Height) is not { } slot) return false;
                moves.Add((texture.Slot, slot));
                texture.Move(other, slot);
                return true;
            });
            if (moves.Count > 0) other.Copy(from, CollectionsMarshal.AsSpan(moves));
            foreach (var (place, _) in moves) Release(from, place);
        }
        return left;
    }

    void Drop(TextureAtlas atlas)
    {
        foreach (var each in textures.Values) each.Drop(atlas);
        Remove(atlas);
    }

    /// <summary>Nobody needs this place any more.</summary>
    void Release(TextureAtlas atlas, AtlasSlot slot)
    {
        hasReleased = true;
        if (atlas.Packer is { } packer) packer.Free(slot);
        else Remove(atlas);
    }

    void Remove(TextureAtlas atlas)
    {
        var index = atlases.IndexOf(atlas);
        atlases.RemoveAt(index);
        if (index < outdated) outdated--;
        atlas.Dispose();
        hasReleased = true;
    }

    TextureUpload? Next()
    {
        if (!workers.TryTake(out var work)) return null;
        var (texture, raster) = work;
        var side = AtlasSide;
        if (raster.Width * raster.Height > side * side / 4 || !TextureAtlas.HasRoom(side, raster))
        {
            var own = new TextureAtlas(raster.Width, raster.Height);
            atlases.Add(own);
            return new(texture, raster, own, new(0, 0, raster.Width, raster.Height));
        }
        var place = Place(raster);
        if (place is null && atlases.Count > outdated)
        {
            Forget();
            place = Place(raster);
        }
        while (place is null)
        {
            // The first is small, for it takes its time and the player has seen nothing yet.
            atlases.Add(TextureAtlas.Shared(atlases.Count == 0 ? side / 2 : side));
            place = Place(raster);
        }
        return new(texture, raster, place.Value.Atlas, place.Value.Slot);
    }

    /// <summary>Frees the textures that nobody sees any more; of each artwork the one seen last stays, so that it can show at once.</summary>
    void Forget()
    {
        foreach (var each in textures.Values)
        {
            var kept = each.All.MaxBy(texture => texture.Atlas is null ? -1 : texture.LastFrame);
            foreach (var texture in each.All.ToList())
            {
                if (texture == kept || texture.Atlas?.Packer is null || texture.LastFrame > frame - ForgottenFrames) continue;
                // Those for a former size go all at once, and may be on their way anew.
                if (atlases.IndexOf(texture.Atlas) < outdated) continue;
                Release(texture.Atlas, texture.Slot);
                each.Drop(texture);
            }
        }
    }

    (TextureAtlas Atlas, AtlasSlot Slot)? Place(Raster raster)
    {
        foreach (var atlas in atlases[outdated..])
            if (atlas.Packer?.Place(raster.Width, raster.Height) is { } slot) return (atlas, slot);
        return null;
    }
}
