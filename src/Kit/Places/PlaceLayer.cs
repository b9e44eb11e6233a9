using System.Numerics;

namespace Trillium.Kit;

/// <summary>A layer of a place: a part of its drawing, found by its id, and how it moves. It stands still by default.</summary>
public sealed record PlaceLayer(string Part)
{
    /// <summary>Point of the drawing about which the layer turns.</summary>
    public Vector2 Pivot { get; init; }
    /// <summary>How far the layer turns, in degrees. If it sways, it turns this far to each side.</summary>
    public float Angle { get; init; }

    /// <summary>Distance that the layer moves. If it sways, it moves this far to each side.</summary>
    public Vector2 Movement { get; init; }

    public LayerMotion Motion { get; init; }

    /// <summary>Seconds until the movement repeats.</summary>
    public float Period { get; init; } = 6;
    /// <summary>Offset of the movement within its period, from 0 to 1.</summary>
    public float Phase { get; init; }

    public bool IsStill => Angle == 0 && Movement == default && Motion != LayerMotion.Glows;
}
