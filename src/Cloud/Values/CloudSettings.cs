namespace Trillium.Cloud;

/// <summary>The limits that the cloud keeps, whatever a client says.</summary>
public sealed record CloudSettings
{
    /// <summary>What holds wherever nobody has set anything else. The game goes by the same numbers.</summary>
    public static CloudSettings Usual { get; } = new();

    public int MostMembers { get; init; } = 50;
    public int MostGifts { get; init; } = 5;

    /// <summary>What team mates can ask each other for, by its kind.</summary>
    public IReadOnlyDictionary<string, GiftRule> Gifts { get; init; } = new Dictionary<string, GiftRule>
    {
        ["coin"] = new(20, TimeSpan.FromHours(24)),
        ["live"] = new(1, TimeSpan.FromHours(4)),
    };

    public int ShortestGuildName { get; init; } = 4;
    public int LongestGuildName { get; init; } = 20;
    public int LongestName { get; init; } = 50;
    public int LongestDescription { get; init; } = 200;
    public int LongestMessage { get; init; } = 1000;
    /// <summary>So many messages of one player are kept at once, which is a week's worth of much talk.</summary>
    public int MostMessages { get; init; } = 2000;
    /// <summary>A message with all that goes along with it.</summary>
    public int LongestLetter { get; init; } = 4000;
    /// <summary>What players tell of themselves; their gardens count apart.</summary>
    public int LongestProfile { get; init; } = 10_000;
    public int LongestDocument { get; init; } = 200_000;

    /// <summary>Seasons end at midnight here.</summary>
    public TimeSpan Zone { get; init; } = TimeSpan.FromHours(-8);

    /// <summary>For so long a code opens an account on another device.</summary>
    public TimeSpan CodeLife { get; init; } = TimeSpan.FromMinutes(10);

    /// <summary>More than these in a second, over a while, have to wait for their turn; enough for every button at once.</summary>
    public int RequestsASecond { get; init; } = 30;

    /// <summary>So many accounts may begin behind one network address within an hour; enough for a school.</summary>
    public int AccountsAnHour { get; init; } = 60;

    /// <summary>So many lines may be open behind one network address; enough for a school.</summary>
    public int LinesAtOnce { get; init; } = 200;

    /// <summary>How many invented people keep the players company.</summary>
    public int Neighbours { get; init; }

    /// <summary>The country that the first players come from, where it is known.</summary>
    public string Region { get; init; } = "";
}
