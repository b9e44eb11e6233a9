namespace Trillium.Board;

/// <summary>The effects of boosters in the 3D game, where pieces lie on a table.</summary>
public interface IBoosterTable
{
    /// <summary>Puts one piece from the dock back on the table.</summary>
    TableEffect Undo { get; }

    /// <summary>Stops the clock for a while.</summary>
    TableEffect StopClock { get; }

    /// <summary>Completes a triple with pieces from the table.</summary>
    TableEffect FetchTriple { get; }

    /// <summary>Adds a slot to the dock.</summary>
    TableEffect AddSlot { get; }
}
