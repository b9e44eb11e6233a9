namespace Trillium.Events;

/// <summary>One of the two gifts at a check point.</summary>
/// <param name="CheckPoint">Index of the check point.</param>
/// <param name="IsVip">Whether it is the gift for owners of the pass.</param>
public readonly record struct PassGift(int CheckPoint, bool IsVip);
