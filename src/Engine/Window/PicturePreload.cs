namespace Trillium.Engine;

/// <summary>Pictures that are being loaded in advance, and their progress.</summary>
public sealed class PicturePreload
{
    readonly TextureCache cache;
    readonly List<Artwork> artworks;

    internal PicturePreload(TextureCache cache, List<Artwork> artworks) => (this.cache, this.artworks) = (cache, artworks);

    public bool IsDone => Progress == 1;

    /// <summary>The completed fraction, from 0 to 1.</summary>
    public float Progress => artworks.Count == 0 ? 1 : (float)artworks.Count(cache.IsPreloaded) / artworks.Count;
}
