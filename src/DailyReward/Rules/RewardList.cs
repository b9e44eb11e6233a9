using System.Text.Json.Serialization;
using Trillium.Kit;

namespace Trillium.DailyReward;

/// <summary>Rewards of one day.</summary>
/// <param name="Rewards">Rewards in the form "C,150": code and amount. The best one comes first, because small cells show only that one.</param>
/// <param name="CanDouble">Whether the player can double the rewards by watching a video.</param>
public sealed record RewardList(string[] Rewards, [property: JsonPropertyName("HasReward")] bool CanDouble)
{
    /// <summary>The rewards, parsed. Invalid ones are left out.</summary>
    public Reward[] All => [.. Rewards.Select(ParseReward).OfType<Reward>()];

    /// <summary>Returns null if the reward is invalid or unknown.</summary>
    public static Reward? ParseReward(string? text) =>
        RewardText.Read(text) is ({ } code, > 0 and var quantity) && Kit.Rewards.I.Find(code) is { } kind ? new(kind, quantity) : null;
}
