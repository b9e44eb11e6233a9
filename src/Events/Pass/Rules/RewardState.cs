namespace Trillium.Events;

/// <summary>State of a gift on the road.</summary>
public enum RewardState
{
    /// <summary>There is no gift at this check point.</summary>
    None,
    /// <summary>The player has not reached its check point.</summary>
    Ahead,
    /// <summary>The check point is reached, but the gift requires the pass.</summary>
    Locked,
    ReadyToClaim,
    AlreadyClaimed,
}
