namespace Trillium.Engine;

/// <summary>Pixels on their way to the graphics card, some rows a frame.</summary>
sealed class TextureUpload(CachedTexture texture, Raster raster, TextureAtlas atlas, AtlasSlot slot) : IDisposable
{
    int sent;

    public CachedTexture Texture => texture;

    /// <summary>Sends as many rows as the allowance lets it, at least one; true when the texture is complete.</summary>
    public bool Advance(ref int pixels)
    {
        var rows = Math.Clamp(pixels / raster.Width, 1, raster.Height - sent);
        atlas.Write(slot.X, slot.Y + sent, raster.Width, rows, raster.Row(sent));
        sent += rows;
        pixels -= rows * raster.Width;
        if (sent < raster.Height) return false;
        texture.Receive(atlas, slot, raster.Area);
        Dispose();
        return true;
    }

    public void Dispose() => raster.Dispose();
}
