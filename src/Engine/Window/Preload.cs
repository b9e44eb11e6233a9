namespace Trillium.Engine;

/// <summary>Pictures that are being made ready to be shown at once.</summary>
public sealed class Preload
{
    readonly List<CachedTexture> textures;

    internal Preload(List<CachedTexture> textures) => this.textures = textures;

    public bool IsDone => Share == 1;

    /// <summary>How much of it is done, from 0 to 1. What was given up because the window's size changed is not waited for.</summary>
    public float Share =>
        textures.Count == 0 ? 1 : (float)textures.Count(texture => texture.Atlas is not null || !texture.IsOrdered) / textures.Count;
}
