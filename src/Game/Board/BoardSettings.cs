using Trillium.Ports;

namespace Trillium.Board;

/// <summary>Options for the layout of a level and for revives. Most of them come from the settings.</summary>
public sealed record BoardSettings
{
    /// <summary>Whether the dock is above the board instead of below it.</summary>
    public bool IsDockOnTop { get; init; }

    /// <summary>Whether a revive returns tiles to their cells and shuffles the board, instead of putting the tiles beside the dock.</summary>
    public bool LogicContinue { get; init; }

    /// <summary>Whether rows are further apart, to show more of each tile.</summary>
    public bool HasWiderRows { get; init; }

    /// <summary>Whether tiles fly in layer by layer, instead of appearing one by one.</summary>
    public bool TilesFlyIn { get; init; }

    /// <summary>The options in the settings.</summary>
    public static BoardSettings Current => new()
    {
        HasWiderRows = FirebaseRemoteConfigMgr.IsNewTile,
        IsDockOnTop = FirebaseRemoteConfigMgr.TrayPosition,
        LogicContinue = FirebaseRemoteConfigMgr.LogicContinue,
    };
}
