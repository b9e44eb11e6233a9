namespace Trillium.Engine;

/// <summary>Copies the pixels of a texture to the graphics card, over several frames if it is large.</summary>
sealed class TextureUpload(CachedTexture texture, Raster raster, TextureAtlas atlas, AtlasSlot slot) : IDisposable
{
    int sentRowCount;

    public CachedTexture Texture => texture;

    /// <summary>Copies rows until the allowed number of pixels is used up. Returns true when the texture is complete.</summary>
    public bool Advance(ref int allowedPixels)
    {
        var rowCount = Math.Clamp(allowedPixels / raster.Width, 1, raster.Height - sentRowCount);
        atlas.Write(slot.X, slot.Y + sentRowCount, raster.Width, rowCount, raster.GetRow(sentRowCount));
        sentRowCount += rowCount;
        allowedPixels -= rowCount * raster.Width;
        if (sentRowCount < raster.Height) return false;
        texture.OnUploaded(atlas, slot, raster.Area);
        Dispose();
        return true;
    }

    public void Dispose() => raster.Dispose();
}
