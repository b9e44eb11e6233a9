namespace Trillium.Screens;

/// <summary>How often something may open on a visit of the home screen.</summary>
enum Turn
{
    Never,
    Once,
    /// <summary>As often as something is due: each chest, each box.</summary>
    EachTime,
    /// <summary>Once, and only if the player has not seen it before.</summary>
    IfNew,
    /// <summary>Once, and nothing else opens after it.</summary>
    AsLast,
    /// <summary>Once, and then no more until the game is started anew.</summary>
    OnceARun,
}
