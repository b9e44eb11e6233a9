namespace Trillium.Board;

/// <summary>What can be changed about the board from afar, as it stands when a level is loaded.</summary>
public sealed record BoardSettings
{
    /// <summary>The dock lies above the board instead of below it.</summary>
    public bool TrayPosition { get; init; }

    /// <summary>A revive sends tiles back to their cells and shuffles the board, instead of laying them out beside the dock.</summary>
    public bool LogicContinue { get; init; }

    /// <summary>Advertisements may come between the end of a level and what follows it.</summary>
    public bool InterEndLevel { get; init; }
}
