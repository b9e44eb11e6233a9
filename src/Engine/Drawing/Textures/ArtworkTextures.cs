namespace Trillium.Engine;

/// <summary>The textures of one artwork, one for each size at which it is seen.</summary>
sealed class ArtworkTextures(Artwork artwork, TextureCache cache)
{
    /// <summary>So many frames at one size tell a resting picture, worth a texture of its own, from one that grows or shrinks.</summary>
    public const int RestingFrames = 12;
    readonly List<CachedTexture> textures = [];

    public IReadOnlyList<CachedTexture> All => textures;

    /// <summary>The texture that looks best at this scale; none while the first is being made, which is for the scale at rest.
    /// What is fleeting makes do with the textures that are there, as long as one is large enough.</summary>
    public CachedTexture? Choose(float scale, float restingScale, int frame, bool isFleeting)
    {
        if (textures.Count == 0) Order(restingScale);
        CachedTexture? best = null, same = null, spare = null;
        var isLargeEnough = false;
        foreach (var texture in textures)
        {
            if (MathF.Abs(texture.Scale - scale) < scale * 0.002f) same = texture;
            else if (!texture.IsOrdered && texture.LastFrame < frame - 1) spare = texture;
            isLargeEnough |= texture.IsOrdered && texture.Scale > restingScale * 0.7f;
            if (texture.Atlas is not null && (best is null || IsBetter(texture.Scale, best.Scale, scale))) best = texture;
        }
        if (isFleeting)
        {
            if (!isLargeEnough) Order(restingScale);
            best?.See(frame);
            return best;
        }
        if (same is null)
        {
            if (spare is null) textures.Add(spare = new(artwork));
            spare.Scale = scale;
            same = spare;
        }
        same.See(frame);
        if (!same.IsOrdered && same.Frames >= RestingFrames) cache.Order(same);
        if (same.Atlas is not null) return same;
        best?.See(frame);
        return best;
    }

    public CachedTexture Order(float scale, bool isPatient = false)
    {
        var texture = new CachedTexture(artwork) { Scale = scale };
        textures.Add(texture);
        cache.Order(texture, isPatient);
        return texture;
    }

    public void Drop(CachedTexture texture) => textures.Remove(texture);

    /// <summary>Shrinking looks better than growing, and the closer the better.</summary>
    static bool IsBetter(float candidate, float best, float scale) =>
        best < scale ? candidate > best : candidate >= scale && candidate < best;
}
