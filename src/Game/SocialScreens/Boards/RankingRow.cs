using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>A place in a ranking, or the gap between the top and the places around the player.</summary>
/// <param name="Place">Place in the ranking, counted from 1; for the gap, the number of places above it.</param>
/// <param name="Entry">The player or team with this place; null for the gap.</param>
public sealed record RankingRow(int Place, LeaderboardRank? Entry)
{
    /// <summary>Whether this is the place of the player or their team.</summary>
    public bool IsOwn { get; init; }
}
