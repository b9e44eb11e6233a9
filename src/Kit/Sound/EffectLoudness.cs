namespace Trillium.Kit;

/// <summary>Loudness of sound effects by their importance to the player, in decibels relative to the maximum. The music has -29.</summary>
public static class EffectLoudness
{
    /// <summary>A level is won.</summary>
    public const double Triumph = -18;

    /// <summary>Three tiles match, a chest opens, a success screen appears.</summary>
    public const double Event = -21;

    /// <summary>A booster is used, coins arrive.</summary>
    public const double Gain = -24;

    /// <summary>The player taps something.</summary>
    public const double Feedback = -26;

    /// <summary>Something lands, or opens by itself.</summary>
    public const double Detail = -31;
}
