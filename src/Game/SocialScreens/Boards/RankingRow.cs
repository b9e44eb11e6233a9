using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>A place in a ranking, or the gap between the best and those around the player.</summary>
/// <param name="Place">Counted from 1; at the gap, how many are above it.</param>
/// <param name="Entry">Null at the gap.</param>
public sealed record RankingRow(int Place, LeaderboardRank? Entry)
{
    public bool IsOwn { get; init; }
}
