namespace Trillium.Screens;

/// <summary>How often a popup or animation starts automatically during a visit of the home screen.</summary>
enum AutoOpen
{
    Never,
    /// <summary>Once per visit.</summary>
    Once,
    /// <summary>Again and again while something is due, for example for each full chest.</summary>
    Repeatedly,
    /// <summary>Once, unless <see cref="AutoOpenRule.Shown"/> marks the event as seen.</summary>
    IfNew,
    /// <summary>Once, unless another step with this frequency has opened during the visit.</summary>
    OneOfThese,
    /// <summary>Once until the game is restarted.</summary>
    OncePerRun,
}
