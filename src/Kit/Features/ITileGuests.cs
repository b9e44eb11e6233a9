namespace Trillium.Kit;

/// <summary>Hides guests in the tiles of a level.</summary>
public interface ITileGuests
{
    /// <summary>Whether they hide in the coming level.</summary>
    bool AreComing { get; }

    /// <summary>Who they are.</summary>
    TileGuest Guest => TileGuest.Ladybird;

    /// <summary>How many a level has at the most.</summary>
    int Most => int.MaxValue;

    /// <summary>A level begins in which this many can be found.</summary>
    void OnEnterGame(int guests);

    /// <summary>A tile was taken while leaves still lay on it: its guest is found.</summary>
    void OnMatch();
}
