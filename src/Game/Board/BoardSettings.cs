using Trillium.Ports;

namespace Trillium.Board;

/// <summary>How a level is laid out and revived. It is fixed when the level is loaded.</summary>
public sealed record BoardSettings
{
    /// <summary>The dock lies above the board instead of below it.</summary>
    public bool TrayPosition { get; init; }

    /// <summary>A revive sends tiles back to their cells and shuffles the board, instead of laying them beside the dock.</summary>
    public bool LogicContinue { get; init; }

    public static BoardSettings Current => new()
    {
        TrayPosition = FirebaseRemoteConfigMgr.TrayPosition,
        LogicContinue = FirebaseRemoteConfigMgr.LogicContinue,
    };
}
