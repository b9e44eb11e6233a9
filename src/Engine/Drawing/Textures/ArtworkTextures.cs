using System.Runtime.InteropServices;

namespace Trillium.Engine;

/// <summary>The textures of one artwork, one for each size at which it is seen.</summary>
sealed class ArtworkTextures(Artwork artwork, TextureCache cache)
{
    /// <summary>This many frames at one size tell a resting picture, worth a texture of its own, from one that grows or shrinks.</summary>
    public const int RestingFrames = 12;
    readonly List<CachedTexture> textures = [];

    public IReadOnlyList<CachedTexture> All => textures;

    public TextureCache Cache => cache;

    /// <summary>The texture that looks best at this scale; none while the first is being made, which is for the scale at rest.
    /// What is fleeting makes do with the textures that are there, as long as one is large enough.</summary>
    public CachedTexture? Choose(float scale, float restingScale, int frame, bool isFleeting)
    {
        CachedTexture? best = null, same = null, spare = null, large = null;
        // What always breathes never rests at any scale. It needs one that is sharp about its own.
        var needed = restingScale * (isFleeting ? 0.7f : 0.95f);
        foreach (var texture in CollectionsMarshal.AsSpan(textures))
        {
            if (texture.IsFor(scale)) same = texture;
            else if (texture is { IsOrdered: false, Atlas: null } && texture.LastFrame < frame - 1) spare = texture;
            if (texture.IsOrdered && texture.Scale > needed && (large is null || texture.Scale < large.Scale)) large = texture;
            if (texture.Atlas is not null && (best is null || IsBetter(texture.Scale, best.Scale, scale))) best = texture;
        }
        // It is wanted at rest, so it must not be given back while another serves.
        large?.See(frame);
        if (large is null && Order(restingScale) is var ordered && ordered.IsFor(scale)) same = ordered;
        if (isFleeting)
        {
            best?.See(frame);
            return best;
        }
        if (same is null)
        {
            if (spare is null or { IsOrdered: true }) textures.Add(spare = new(artwork));
            spare.Scale = scale;
            same = spare;
        }
        same.See(frame);
        if (same.Atlas is not null) return same;
        if (!same.IsOrdered && same.Frames >= RestingFrames) cache.Order(same);
        best?.See(frame);
        return best;
    }

    public CachedTexture Order(float scale, bool isPatient = false)
    {
        var texture = Add(scale);
        cache.Order(texture, isPatient);
        return texture;
    }

    /// <summary>Returns the texture for this scale, which may not be drawn yet.</summary>
    public CachedTexture Add(float scale)
    {
        var texture = textures.Find(texture => texture.IsFor(scale));
        if (texture is null) textures.Add(texture = new(artwork) { Scale = scale });
        return texture;
    }

    /// <summary>Forgets a texture, and what may still be drawn for it at this moment.</summary>
    public void Drop(CachedTexture texture)
    {
        texture.IsOrdered = false;
        textures.Remove(texture);
    }

    public void Drop(TextureAtlas atlas)
    {
        foreach (var texture in textures.FindAll(texture => texture.Atlas == atlas)) Drop(texture);
    }

    /// <summary>Shrinking looks better than growing, and the closer the better.</summary>
    static bool IsBetter(float candidate, float best, float scale) =>
        best < scale ? candidate > best : candidate >= scale && candidate < best;
}
