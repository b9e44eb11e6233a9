namespace Trillium.Board;

/// <summary>What boosters can do on a table with pieces.</summary>
public interface IBoosterTable
{
    /// <summary>The piece that was taken last goes back.</summary>
    TableEffect Undo { get; }

    /// <summary>The clock stands still for a while.</summary>
    TableEffect StopClock { get; }

    /// <summary>Three pieces that match come to the holder.</summary>
    TableEffect FetchTriple { get; }

    /// <summary>The holder gets one more place.</summary>
    TableEffect AddPlace { get; }
}
