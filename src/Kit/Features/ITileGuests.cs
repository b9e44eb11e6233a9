namespace Trillium.Kit;

/// <summary>Hides guests, such as ladybirds, in the tiles of a level.</summary>
public interface ITileGuests
{
    bool AreInNextLevel { get; }

    /// <summary>Whether those in a saved level still count when it is won, also without a network.</summary>
    bool AreInSavedLevel => AreInNextLevel;

    TileGuest Guest => TileGuest.Ladybird;

    /// <summary>Maximum number in a level.</summary>
    int MaxCount => int.MaxValue;

    /// <summary>Called when a level starts, with the number of guests hidden in it.</summary>
    void OnEnterGame(int guests);

    /// <summary>Called when a tile is taken while leaves still lie on it: its guest is found.</summary>
    void OnMatch();
}
