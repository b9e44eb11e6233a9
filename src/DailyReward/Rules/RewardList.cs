using Trillium.Kit;

namespace Trillium.DailyReward;

/// <summary>Rewards of one day.</summary>
/// <param name="Rewards">Rewards in the form "C,150": code and amount. The best one comes first, because small cells only show that.</param>
/// <param name="HasReward">Whether the player can double them by watching a video.</param>
public sealed record RewardList(string[] Rewards, bool HasReward)
{
    public Reward[] All => [.. Rewards.Select(Read).OfType<Reward>()];

    /// <summary>Parses a reward. Returns null if it is invalid or unknown.</summary>
    public static Reward? Read(string? text) =>
        RewardText.Read(text) is ({ } code, > 0 and var quantity) && Kit.Rewards.I.Find(code) is { } kind ? new(kind, quantity) : null;
}
