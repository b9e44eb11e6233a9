using Trillium.Kit;

namespace Trillium.DailyReward;

/// <summary>What one day gives.</summary>
/// <param name="Rewards">Each as its code and how much of it: "C,150". The best stands first, for a small cell shows only that.</param>
/// <param name="HasReward">Whether a video doubles it.</param>
public sealed record RewardList(string[] Rewards, bool HasReward)
{
    public Reward[] All => [.. Rewards.Select(Read).OfType<Reward>()];

    /// <summary>Null for what nobody can be given.</summary>
    public static Reward? Read(string? text) =>
        RewardText.Read(text) is ({ } code, > 0 and var quantity) && Kit.Rewards.I.Find(code) is { } kind ? new(kind, quantity) : null;
}
