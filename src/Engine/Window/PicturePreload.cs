namespace Trillium.Engine;

/// <summary>The progress of pictures loaded in advance.</summary>
public sealed class Preload
{
    readonly TextureCache cache;
    readonly List<Artwork> artworks;

    internal Preload(TextureCache cache, List<Artwork> artworks) => (this.cache, this.artworks) = (cache, artworks);

    public bool IsDone => Progress == 1;

    /// <summary>The completed fraction, from 0 to 1.</summary>
    public float Progress => artworks.Count == 0 ? 1 : (float)artworks.Count(cache.IsPreloaded) / artworks.Count;
}
