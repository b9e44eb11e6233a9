namespace Trillium.Board;

/// <summary>The effects of boosters in the 3D game, where pieces lie on a table.</summary>
public interface IBoosterTable
{
    /// <summary>Returns the last piece taken.</summary>
    TableEffect Undo { get; }

    /// <summary>Stops the clock for a while.</summary>
    TableEffect StopClock { get; }

    /// <summary>Moves three matching pieces to the dock.</summary>
    TableEffect FetchTriple { get; }

    /// <summary>Adds a slot to the dock.</summary>
    TableEffect AddSlot { get; }
}
