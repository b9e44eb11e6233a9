namespace Trillium.Events;

/// <summary>State of a gift on the road.</summary>
public enum RewardState
{
    /// <summary>There is no such gift at the checkpoint.</summary>
    None,
    /// <summary>The player has not reached the gift's checkpoint.</summary>
    Ahead,
    /// <summary>The checkpoint is reached, but the gift requires the pass.</summary>
    Locked,
    ReadyToClaim,
    AlreadyClaimed,
}
