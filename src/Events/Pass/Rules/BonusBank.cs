using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Waits at the end of the road for those who hold the pass: further steps fill it, and when it is full it pays and begins anew.</summary>
public sealed record BonusBank(int Steps, Reward[] Content)
{
    /// <summary>Unless the settings say otherwise.</summary>
    public const int Size = 30, Coins = 200;
}
