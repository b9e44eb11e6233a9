namespace Trillium.Kit;

/// <summary>Guests, such as ladybirds, that hide under leaves on tiles. The player finds a guest by taking its tile before the leaves are
/// gone.</summary>
public interface ITileGuests
{
    /// <summary>Saved with an unfinished level, so that it continues with the same guests.</summary>
    string Id { get; }

    /// <summary>Whether they can hide in the next level. If several features have guests, they take turns.</summary>
    bool AreInNextLevel { get; }

    /// <summary>Whether a continued level keeps its guests. This must not depend on the network: offline, the guests would disappear.</summary>
    bool AreInSavedLevel => AreInNextLevel;

    TileGuest Guest => TileGuest.Ladybird;

    /// <summary>Maximum number of guests in a level.</summary>
    int MaxCount => int.MaxValue;

    /// <summary>What the guests found in the current level count for. More than their number if some of them count twice. Saved with an unfinished
    /// level.</summary>
    int Points { get; set; }

    /// <summary>Called when a level with these guests starts or continues, with the number that are hidden in it now. Resets
    /// <see cref="Points"/>.</summary>
    void OnEnterGame(int guestCount);

    /// <summary>Called when the player takes a tile with a guest.</summary>
    void OnGuestFound();
}
