namespace Trillium.Kit;

/// <summary>How a layer of a place moves.</summary>
public enum LayerMotion
{
    /// <summary>To and fro, continuously.</summary>
    Sways,

    /// <summary>In one direction, then again from the start. A layer that changes its position fades in at the start and out at the end.</summary>
    Flows,

    /// <summary>Quickly to and back, then a pause.</summary>
    Twitches,

    /// <summary>Stays in place, lights up and goes out.</summary>
    Glows,
}
