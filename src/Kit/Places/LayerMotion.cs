namespace Trillium.Kit;

/// <summary>How a layer of a place moves.</summary>
public enum LayerMotion
{
    /// <summary>To and fro, on and on.</summary>
    Sways,

    /// <summary>In one direction only, and then anew. What goes a way comes into sight at its start and fades at its end.</summary>
    Flows,

    /// <summary>Once, quickly, and rests until the next time.</summary>
    Twitches,

    /// <summary>It stays where it is and lights up and goes out.</summary>
    Glows,
}
