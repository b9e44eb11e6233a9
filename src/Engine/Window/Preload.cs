namespace Trillium.Engine;

/// <summary>The progress of pictures loaded in advance.</summary>
public sealed class Preload
{
    readonly List<CachedTexture> textures;

    internal Preload(List<CachedTexture> textures) => this.textures = textures;

    public bool IsDone => Progress == 1;

    /// <summary>The completed fraction, from 0 to 1. Textures cancelled because the window was resized count as completed.</summary>
    public float Progress =>
        textures.Count == 0 ? 1 : (float)textures.Count(texture => texture.Atlas is not null || !texture.IsRequested) / textures.Count;
}
