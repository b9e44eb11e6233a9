using Trillium.Events;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Gives live events the player's own name and picture, and those neighbours as opponents who have come about as
/// far. No other player is among them, for the game invents how opponents fare.</summary>
public sealed class GameSocialAdapter : SocialAdapter
{
    const int Most = 60;

    IReadOnlyList<GameEventUser> near = [];

    public GameSocialAdapter() => SocialListener.I.OnLoggedIn += _ => LookAround();

    public override Portrait Portrait => SocialAccountData.UserPortrait;

    public override GameEventUser GetCurrentUser()
    {
        var usual = base.GetCurrentUser();
        return new(SocialAccountData.UserName is { Length: > 0 } name ? name : usual.DisplayName,
            SocialAccountData.UserCountry is { Length: > 0 } country ? country : usual.Country);
    }

    /// <summary>Neighbours around the player, and other invented names where there are not enough.</summary>
    public override IReadOnlyList<GameEventUser> GetAroundUsers(int numberOfUser)
    {
        // Who comes next time may have changed by then.
        LookAround();
        var known = near.Take(numberOfUser).ToArray();
        var others = base.GetAroundUsers(numberOfUser).ExceptBy(known.Select(user => user.DisplayName), user => user.DisplayName);
        return [.. known, .. others.Take(numberOfUser - known.Length)];
    }

    void LookAround()
    {
        if (SocialAccountData.UserID.Length == 0) return;
        LeaderboardManager.I.GetAroundRanks(Cloud.Leaderboards.Players, Most + 1, callback: answer =>
        {
            if (answer.Succeeded)
                near = [.. answer.Value.Where(entry => Cloud.Ids.IsNeighbour(entry.Uid)).DistinctBy(entry => entry.DisplayName)
                    .Select(entry => new GameEventUser(entry.DisplayName, entry.FilterValue))];
        });
    }
}
