namespace Trillium.Events;

/// <summary>One of the two gifts at a checkpoint.</summary>
/// <param name="CheckPoint">Index of the checkpoint.</param>
/// <param name="IsVip">Whether it is the gift for owners of the pass.</param>
public readonly record struct PassGift(int CheckPoint, bool IsVip);
