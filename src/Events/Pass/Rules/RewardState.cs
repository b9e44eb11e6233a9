namespace Trillium.Events;

/// <summary>How a gift on the road stands for the player.</summary>
public enum RewardState
{
    /// <summary>There is none at this place.</summary>
    None,
    /// <summary>Its check point still lies ahead.</summary>
    Ahead,
    /// <summary>Its check point is reached, but it wants the pass.</summary>
    Locked,
    ReadyToClaim,
    AlreadyClaimed,
}
