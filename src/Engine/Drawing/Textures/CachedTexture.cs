namespace Trillium.Engine;

/// <summary>One size at which an artwork is seen, and its pixels on the graphics card once they have been made.</summary>
sealed class CachedTexture(Artwork artwork)
{
    public Artwork Artwork { get; } = artwork;
    /// <summary>Pixels for each unit of the artwork.</summary>
    public float Scale { get; set; }
    public bool IsOrdered { get; set; }

    /// <summary>The frame in which it was last drawn, and for how many in a row.</summary>
    public int LastFrame { get; private set; }
    public int Frames { get; private set; }

    /// <summary>Where its pixels lie; none until they are made.</summary>
    public TextureAtlas? Atlas { get; private set; }
    public AtlasSlot Slot { get; private set; }
    /// <summary>The part of the artwork it shows, in the artwork's units.</summary>
    public Rect Area { get; private set; }
    /// <summary>The same part on the atlas, in shares of the atlas's size.</summary>
    public Rect Source { get; private set; }

    public bool IsFor(float scale) => MathF.Abs(Scale - scale) < scale * 0.002f;

    public void See(int frame)
    {
        if (frame == LastFrame) return;
        Frames = frame == LastFrame + 1 ? Frames + 1 : 1;
        LastFrame = frame;
    }

    public void Receive(TextureAtlas atlas, AtlasSlot slot, Rect area)
    {
        // It ends in the middle of its border's pixels, so that nothing beside it is mixed in.
        var unit = area.Width / slot.Width;
        Area = area.Grow(-unit / 2);
        Move(atlas, slot);
    }

    /// <summary>Its pixels lie there now.</summary>
    public void Move(TextureAtlas atlas, AtlasSlot slot)
    {
        (Atlas, Slot) = (atlas, slot);
        Source = new((slot.X + 0.5f) / atlas.Width, (slot.Y + 0.5f) / atlas.Height, (slot.Width - 1f) / atlas.Width,
            (slot.Height - 1f) / atlas.Height);
    }
}
