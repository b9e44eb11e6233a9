namespace Trillium.Engine;

/// <summary>What can be drawn at any size, like a picture or a letter. A window's
/// <see cref="TextureCache"/> keeps its textures.</summary>
abstract class Artwork
{
    /// <summary>The cache's entry for it. It is wanted in each frame, too often to be looked up.</summary>
    public ArtworkTextures? Textures { get; set; }

    /// <summary>Draws it with this many pixels for each of its units. Called on worker threads.</summary>
    public abstract Raster Draw(float scale);
}
