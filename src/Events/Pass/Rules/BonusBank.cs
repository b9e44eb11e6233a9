using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Waits at the end of the road for those who hold the pass: further steps fill it, and when it is full it pays and begins anew.</summary>
public static class BonusBank
{
    public const int Size = 30, Coins = 200;

    public static Reward[] Content => [Reward.Coins(Coins)];
}
