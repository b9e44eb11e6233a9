using System.Numerics;

namespace Trillium.Kit;

/// <summary>A part of a place's drawing, called by its id, and how it moves: to and fro, or on and on. One that is told no more than its
/// name rests.</summary>
public sealed record PlaceLayer(string Part)
{
    /// <summary>The point of the drawing about which it turns, and by how many degrees.</summary>
    public Vector2 Root { get; init; }
    public float Turn { get; init; }

    /// <summary>How far it goes.</summary>
    public Vector2 Way { get; init; }

    public LayerMotion Motion { get; init; }

    /// <summary>The time that this takes, and the share of it by which it is ahead, so that neighbours do not move in step.</summary>
    public float Seconds { get; init; } = 6;
    public float Ahead { get; init; }

    public bool IsStill => Turn == 0 && Way == default && Motion != LayerMotion.Glows;
}
