namespace Trillium.Cloud;

/// <summary>The access rules, by collection. Clients cannot directly access collections without a rule.</summary>
static class AccessRules
{
    static readonly SeasonResultRule seasonResultRule = new();

    static readonly Dictionary<string, AccessRule> rules = new()
    {
        [Collections.User] = new UserRule(),
        [Collections.Journey] = new JourneyRule(),
        [Collections.Leaderboard] = new(),
        [Collections.LeaderboardHistory] = new(),
        [Collections.Guild] = new(),
        [Collections.Application] = new JoinRequestRule(),
        [Collections.Invitation] = new JoinRequestRule(),
        [Collections.Mail] = new MailRule(),
        [Collections.Chat] = new ChatRule(),
    };

    public static AccessRule Get(string collection) => rules.GetValueOrDefault(collection)
        ?? (Collections.IsTopItems(collection) ? seasonResultRule
            : throw new RequestRejectedException("There is no such collection"));
}
