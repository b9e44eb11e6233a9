namespace Trillium.Engine;

/// <summary>A picture or a letter, which can be rasterized at any size.</summary>
abstract class Artwork
{
    /// <summary>The artwork's entry in the <see cref="TextureCache"/>. Stored here, because a dictionary lookup in every frame would be too
    /// slow.</summary>
    public ArtworkTextures? Textures { get; set; }

    /// <summary>The highest useful scale: larger textures would show no more.</summary>
    public virtual float MaxScale => float.PositiveInfinity;

    /// <summary>Rasterizes it with at most this many pixels per unit, usually on a worker thread.</summary>
    public abstract Raster Draw(float scale);
}
