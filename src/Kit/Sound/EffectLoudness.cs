namespace Trillium.Kit;

/// <summary>How loud a moment is heard, by what it means to the player: in decibels below the loudest possible, over music at -29.</summary>
public static class Importance
{
    /// <summary>A level is won.</summary>
    public const double Triumph = -18;

    /// <summary>Three tiles match, a chest opens, a screen celebrates.</summary>
    public const double Event = -21;

    /// <summary>A booster works, coins come in.</summary>
    public const double Gain = -24;

    /// <summary>A finger is answered.</summary>
    public const double Answer = -26;

    /// <summary>Something lands or opens by itself.</summary>
    public const double Detail = -31;
}
