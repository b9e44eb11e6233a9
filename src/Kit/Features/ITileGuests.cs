using System.Numerics;

namespace Trillium.Kit;

/// <summary>Hides guests in the tiles of a level.</summary>
public interface ITileGuests
{
    /// <summary>The picture of the guest that hides in the coming level; null for none.</summary>
    string? Guest { get; }

    /// <summary>A level begins in which so many can be found.</summary>
    void OnEnterGame(int guests);

    /// <summary>A tile was taken while leaves still lay on it: its guest is found, at this point of the canvas.</summary>
    void OnMatch(Vector2 point);
}
