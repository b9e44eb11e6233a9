namespace Trillium.Engine;

/// <summary>The texture of an artwork for one size. Empty until the artwork has been drawn and uploaded.</summary>
sealed class CachedTexture(Artwork artwork)
{
    public Artwork Artwork { get; } = artwork;
    /// <summary>Requested pixels per unit of the artwork.</summary>
    public float Scale { get; set; }
    /// <summary>Whether it was requested and is still needed, even if it is ready already.</summary>
    public bool IsRequested { get; set; }

    public int LastUsedFrame { get; private set; }
    /// <summary>The number of successive frames in which it was used, up to <see cref="LastUsedFrame"/>.</summary>
    public int FramesInUse { get; private set; }

    /// <summary>The atlas that contains it. Null until it is ready.</summary>
    public TextureAtlas? Atlas { get; private set; }
    public AtlasSlot Slot { get; private set; }
    /// <summary>The part of the artwork that it shows, in the artwork's units.</summary>
    public Rect Area { get; private set; }
    /// <summary>Its area on the atlas, as fractions of the atlas's size.</summary>
    public Rect Source { get; private set; }

    public bool IsFor(float scale) => MathF.Abs(Scale - scale) < scale * 0.002f;

    public void MarkUsed(int frame)
    {
        if (frame == LastUsedFrame) return;
        FramesInUse = frame == LastUsedFrame + 1 ? FramesInUse + 1 : 1;
        LastUsedFrame = frame;
    }

    public void OnUploaded(TextureAtlas atlas, AtlasSlot slot, Rect area)
    {
        // Use only half of the transparent border, so that no neighbouring pixels are blended in.
        var pixelSize = area.Width / slot.Width;
        Area = area.Inflate(-pixelSize / 2);
        SetSlot(atlas, slot);
    }

    /// <summary>Stores which area of an atlas contains its pixels. Does not copy them.</summary>
    public void SetSlot(TextureAtlas atlas, AtlasSlot slot)
    {
        (Atlas, Slot) = (atlas, slot);
        Source = new((slot.X + 0.5f) / atlas.Width, (slot.Y + 0.5f) / atlas.Height, (slot.Width - 1f) / atlas.Width,
            (slot.Height - 1f) / atlas.Height);
    }
}
