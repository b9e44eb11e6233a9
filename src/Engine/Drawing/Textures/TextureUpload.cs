namespace Trillium.Engine;

/// <summary>Copies pixels to the graphics card, some rows per frame.</summary>
sealed class TextureUpload(CachedTexture texture, Raster raster, TextureAtlas atlas, AtlasSlot slot) : IDisposable
{
    int sent;

    public CachedTexture Texture => texture;

    /// <summary>Copies rows until the allowed number of pixels is used up, at least one. Returns true when the texture is complete.</summary>
    public bool Advance(ref int allowedPixels)
    {
        var rows = Math.Clamp(allowedPixels / raster.Width, 1, raster.Height - sent);
        atlas.Write(slot.X, slot.Y + sent, raster.Width, rows, raster.GetRow(sent));
        sent += rows;
        allowedPixels -= rows * raster.Width;
        if (sent < raster.Height) return false;
        texture.SetPixels(atlas, slot, raster.Area);
        Dispose();
        return true;
    }

    public void Dispose() => raster.Dispose();
}
