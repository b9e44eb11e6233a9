namespace Trillium.Events;

/// <summary>One of the two gifts at a check point.</summary>
/// <param name="CheckPoint">The check point's place on the road, from 0.</param>
/// <param name="IsVip">Whether it is the one for those who hold the pass.</param>
public readonly record struct PassGift(int CheckPoint, bool IsVip);
