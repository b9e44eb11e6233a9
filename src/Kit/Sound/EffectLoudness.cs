namespace Trillium.Kit;

/// <summary>Loudness of sound effects by their importance to the player, in decibels relative to the maximum.</summary>
public static class EffectLoudness
{
    /// <summary>For a won level.</summary>
    public const double Triumph = -18;

    /// <summary>For events such as three matching tiles, an opened chest or the screen after a level.</summary>
    public const double Event = -21;

    /// <summary>For a used booster, arriving coins and the like.</summary>
    public const double Bonus = -24;

    /// <summary>For a tap by the player, and by default.</summary>
    public const double Feedback = -26;

    /// <summary>For small things, such as a tile that lands.</summary>
    public const double Detail = -31;
}
