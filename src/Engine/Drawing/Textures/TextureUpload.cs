namespace Trillium.Engine;

/// <summary>Copies the pixels of a texture to the graphics card, over several frames if it is large.</summary>
sealed class TextureUpload(CachedTexture texture, Raster raster, TextureAtlas atlas, AtlasSlot slot) : IDisposable
{
    int sentRowCount;

    public CachedTexture Texture => texture;

    /// <summary>Copies at least one row, and more while pixels remain for this frame. Returns true when the texture is complete.</summary>
    public bool Advance(ref int remainingPixels)
    {
        var rowCount = Math.Clamp(remainingPixels / raster.Width, 1, raster.Height - sentRowCount);
        atlas.Write(slot.X, slot.Y + sentRowCount, raster.Width, rowCount, raster.GetRow(sentRowCount));
        sentRowCount += rowCount;
        remainingPixels -= rowCount * raster.Width;
        if (sentRowCount < raster.Height) return false;
        texture.OnUploaded(atlas, slot, raster.Area);
        Dispose();
        return true;
    }

    public void Dispose() => raster.Dispose();
}
