using Trillium.Events;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Gives live events the player's profile, and simulated neighbours of a similar level as opponents. Real players are never opponents,
/// because the game invents the opponents' results.</summary>
public sealed class GameSocialAdapter : SocialAdapter
{
    const int MaxNeighbours = 60;

    IReadOnlyList<GameEventUser> neighbours = [];

    public GameSocialAdapter() => SocialListener.I.OnLoggedIn += _ => LoadNeighbours();

    public override Portrait Portrait => LastProfile.Portrait;

    public override GameEventUser GetCurrentUser()
    {
        var defaults = base.GetCurrentUser();
        return new(LastProfile.Name is { Length: > 0 } name ? name : defaults.DisplayName,
            LastProfile.Country is { Length: > 0 } country ? country : defaults.Country);
    }

    /// <summary>Returns neighbours of a similar level. If too few are known, adds other invented players.</summary>
    public override IReadOnlyList<GameEventUser> GetAroundUsers(int count)
    {
        // Loads the current neighbours for the next call. This call returns those already loaded.
        LoadNeighbours();
        var selected = neighbours.Take(count).ToArray();
        var others = base.GetAroundUsers(count).ExceptBy(selected.Select(user => user.DisplayName), user => user.DisplayName);
        return [.. selected, .. others.Take(count - selected.Length)];
    }

    void LoadNeighbours()
    {
        if (SocialAccountData.UserID.Length == 0) return;
        LeaderboardManager.I.GetAroundRanks(Cloud.Leaderboards.Players, MaxNeighbours + 1, callback: answer =>
        {
            if (answer.Succeeded)
                neighbours = [.. answer.Value.Where(entry => Cloud.Ids.IsNeighbour(entry.Uid)).DistinctBy(entry => entry.DisplayName)
                    .Select(entry => new GameEventUser(entry.DisplayName, entry.FilterValue))];
        });
    }
}
