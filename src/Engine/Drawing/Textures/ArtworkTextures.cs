using System.Runtime.InteropServices;

namespace Trillium.Engine;

/// <summary>The textures of an artwork, in different sizes.</summary>
sealed class ArtworkTextures(Artwork artwork, TextureCache cache)
{
    /// <summary>After this many frames at one size, an artwork gets a texture for exactly that size.</summary>
    public const int RestingFrames = 12;
    readonly List<CachedTexture> textures = [];

    public IReadOnlyList<CachedTexture> All => textures;

    public TextureCache Cache => cache;

    /// <summary>Returns the best texture for this scale, or null until there is one. Requests missing ones. <paramref name="unzoomedScale"/> leaves
    /// out the zoom of visuals, which animations change.</summary>
    public CachedTexture? Choose(float scale, float unzoomedScale, int frame, bool isTransient)
    {
        (scale, unzoomedScale) = (MathF.Min(scale, artwork.MaxScale), MathF.Min(unzoomedScale, artwork.MaxScale));
        CachedTexture? best = null, exact = null, reusable = null, largeEnough = null;
        // Artworks that always change their size slightly need a texture close to their unzoomed scale. Particles can do with a smaller one.
        var minScale = unzoomedScale * (isTransient ? 0.7f : 0.95f);
        foreach (var texture in CollectionsMarshal.AsSpan(textures))
        {
            if (texture.IsFor(scale)) exact = texture;
            else if (texture is { IsRequested: false, Atlas: null } && texture.LastUsedFrame < frame - 1) reusable = texture;
            if (texture.IsRequested && texture.Scale > minScale && (largeEnough is null || texture.Scale < largeEnough.Scale)) largeEnough = texture;
            if (texture.Atlas is not null && (best is null || IsBetter(texture.Scale, best.Scale, scale))) best = texture;
        }
        // The artwork will need this texture again at rest: keep it from being evicted.
        largeEnough?.MarkUsed(frame);
        if (largeEnough is null && Request(unzoomedScale) is var requested && requested.IsFor(scale)) exact = requested;
        if (isTransient)
        {
            best?.MarkUsed(frame);
            return best;
        }
        if (exact is null)
        {
            if (reusable is null or { IsRequested: true }) textures.Add(reusable = new(artwork));
            reusable.Scale = scale;
            exact = reusable;
        }
        exact.MarkUsed(frame);
        if (exact.Atlas is not null) return exact;
        if (!exact.IsRequested && exact.FramesInUse >= RestingFrames) cache.Request(exact);
        best?.MarkUsed(frame);
        return best;
    }

    public CachedTexture Request(float scale, bool isLowPriority = false)
    {
        var texture = GetOrAdd(scale);
        cache.Request(texture, isLowPriority);
        return texture;
    }

    /// <summary>Returns the texture for this scale. Adds an empty one if there is none.</summary>
    public CachedTexture GetOrAdd(float scale)
    {
        scale = MathF.Min(scale, artwork.MaxScale);
        // Leave out textures for a previous window size, which are ready but no longer requested: they are shown until the new ones are ready.
        var texture = textures.Find(texture => texture.IsFor(scale) && (texture.IsRequested || texture.Atlas is null));
        if (texture is null) textures.Add(texture = new(artwork) { Scale = scale });
        return texture;
    }

    /// <summary>Removes a texture, but does not free its area on the atlas. If it is still being drawn, the result will be ignored.</summary>
    public void Remove(CachedTexture texture)
    {
        texture.IsRequested = false;
        textures.Remove(texture);
    }

    public void RemoveTexturesOn(TextureAtlas atlas)
    {
        foreach (var texture in textures.FindAll(texture => texture.Atlas == atlas)) Remove(texture);
    }

    /// <summary>The best texture is the smallest that is large enough, or else the largest.</summary>
    static bool IsBetter(float candidate, float best, float scale) => best < scale ? candidate > best : candidate >= scale && candidate < best;
}
