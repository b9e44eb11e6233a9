namespace Trillium.Kit;

/// <summary>Guests, such as ladybirds, that hide under leaves on tiles. The player finds a guest by taking its tile before the leaves are
/// gone.</summary>
public interface ITileGuests
{
    bool AreInNextLevel { get; }

    /// <summary>Whether a saved level keeps its guests when the player continues it. This must not depend on the network: without a connection, the
    /// guests would disappear.</summary>
    bool AreInSavedLevel => AreInNextLevel;

    TileGuest Guest => TileGuest.Ladybird;

    /// <summary>Maximum number of guests in a level.</summary>
    int MaxCount => int.MaxValue;

    /// <summary>Called when a level starts or a saved one continues, with the number of guests that were hidden in it.</summary>
    void OnEnterGame(int guests);

    /// <summary>Called when the player has found a guest. When a saved level continues, called again for each guest found before.</summary>
    void OnMatch();
}
