namespace Trillium.Kit;

/// <summary>How a layer of a background scene moves.</summary>
public enum LayerMotion
{
    /// <summary>Moves to and fro continuously.</summary>
    Sways,

    /// <summary>Moves in one direction, then begins again.</summary>
    Flows,

    /// <summary>Moves quickly there and back, then pauses.</summary>
    Twitches,

    /// <summary>Stays in place, lights up and goes out.</summary>
    Glows,
}
