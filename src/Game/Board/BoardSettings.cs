using Trillium.Ports;

namespace Trillium.Board;

/// <summary>How a level is laid out and revived. It is fixed when the level is loaded.</summary>
public sealed record BoardSettings
{
    /// <summary>The dock lies above the board instead of below it.</summary>
    public bool TrayPosition { get; init; }

    /// <summary>A revive sends tiles back to their cells and shuffles the board, instead of laying them beside the dock.</summary>
    public bool LogicContinue { get; init; }

    /// <summary>Rows lie a little further apart, so that more is seen of each tile.</summary>
    public bool IsNewTile { get; init; }

    /// <summary>The board does not appear tile by tile: it flies in layer by layer, as the first one in a new place does.</summary>
    public bool FliesIn { get; init; }

    public static BoardSettings Current => new()
    {
        IsNewTile = FirebaseRemoteConfigMgr.IsNewTile,
        TrayPosition = FirebaseRemoteConfigMgr.TrayPosition,
        LogicContinue = FirebaseRemoteConfigMgr.LogicContinue,
    };
}
