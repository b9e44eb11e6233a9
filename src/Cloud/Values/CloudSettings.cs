namespace Trillium.Cloud;

/// <summary>Settings of the cloud. The cloud enforces the limits, whatever a client sends.</summary>
public sealed record CloudSettings
{
    /// <summary>The game's screens take some of their limits from here.</summary>
    public static CloudSettings Default { get; } = new();

    public int MaxGuildMembers { get; init; } = 50;
    /// <summary>Maximum number of gifts for one request, each from another member of the team.</summary>
    public int MaxGiftsPerRequest { get; init; } = 5;

    /// <summary>Gifts that players can request from their team, by kind.</summary>
    public IReadOnlyDictionary<string, GiftRule> GiftRules { get; init; } = new Dictionary<string, GiftRule>
    {
        ["coin"] = new(20, TimeSpan.FromHours(24)),
        ["live"] = new(1, TimeSpan.FromHours(4)),
    };

    public int MinGuildNameLength { get; init; } = 4;
    public int MaxGuildNameLength { get; init; } = 20;
    /// <summary>Maximum length of a player's name.</summary>
    public int MaxNameLength { get; init; } = 50;
    /// <summary>Maximum length of a team's description.</summary>
    public int MaxDescriptionLength { get; init; } = 200;
    /// <summary>Maximum length of the text of a chat message or mail.</summary>
    public int MaxMessageLength { get; init; } = 1000;
    /// <summary>Maximum number of stored chat messages from one player. Mails have the same limit, but gifts can exceed it.</summary>
    public int MaxMessagesPerPlayer { get; init; } = 500;
    /// <summary>Maximum length of a chat message or mail as JSON, with its text and all other fields.</summary>
    public int MaxMessageDocumentLength { get; init; } = 4000;
    /// <summary>Maximum length of a user document as JSON, without the player's saved progress.</summary>
    public int MaxProfileLength { get; init; } = 10_000;
    /// <summary>Maximum length of a player's saved progress as JSON, and of documents without a limit of their own.</summary>
    public int MaxDocumentLength { get; init; } = 200_000;

    /// <summary>Offset of the time zone in which the seasons of leaderboards end at midnight.</summary>
    public TimeSpan SeasonUtcOffset { get; init; } = TimeSpan.FromHours(-8);

    /// <summary>How long a code can be used to sign in on another device.</summary>
    public TimeSpan DeviceCodeLifetime { get; init; } = TimeSpan.FromMinutes(10);

    /// <summary>Maximum number of requests from one connection, on average. Further ones are delayed. Lower if there are many connections from one
    /// network.</summary>
    public int MaxRequestsPerSecond { get; init; } = 30;

    /// <summary>Maximum number of new accounts per hour from one IP address or, for IPv6, one address range. Enough for a school.</summary>
    public int MaxHourlyAccountsPerNetwork { get; init; } = 60;

    /// <summary>Maximum number of connections from one IP address or, for IPv6, one address range. Enough for a school.</summary>
    public int MaxConnectionsPerNetwork { get; init; } = 200;

    /// <summary>Maximum number of neighbours to create: simulated players who keep real players company. If 0, existing ones do nothing.</summary>
    public int MaxNeighbours { get; init; }

    /// <summary>Country code of the expected players, so that some neighbours come from there. Empty if unknown.</summary>
    public string Region { get; init; } = "";

    /// <summary>Returns the start of the season that contains the time: of its month or quarter.</summary>
    public DateTimeOffset GetSeasonStart(DateTimeOffset time, bool isQuarterly = false)
    {
        var localTime = time.ToOffset(SeasonUtcOffset);
        return new(localTime.Year, isQuarterly ? (localTime.Month - 1) / 3 * 3 + 1 : localTime.Month, 1, 0, 0, 0, SeasonUtcOffset);
    }
}
