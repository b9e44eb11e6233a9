namespace Trillium.Board;

/// <summary>The effects of boosters in the 3D game, where pieces lie on a table.</summary>
public interface IBoosterTable
{
    /// <summary>Returns the last piece in the dock to the table.</summary>
    TableEffect Undo { get; }

    /// <summary>Stops the clock for a while.</summary>
    TableEffect StopClock { get; }

    /// <summary>Moves the pieces that complete a triple to the dock.</summary>
    TableEffect FetchTriple { get; }

    /// <summary>Adds a slot to the dock.</summary>
    TableEffect AddSlot { get; }
}
