namespace Trillium.Engine;

/// <summary>What can be drawn at any size, like a picture or a letter. It knows no window;
/// a window's <see cref="TextureCache"/> keeps its textures.</summary>
abstract class Artwork
{
    /// <summary>Draws it with this many pixels for each of its units. Called on worker threads.</summary>
    public abstract Raster Draw(float scale);
}
