namespace Trillium.SocialScreens;

/// <summary>What holds for all teams.</summary>
static class TeamRules
{
    /// <summary>The level, as the player sees it, from which one can be in a team.</summary>
    public const int LevelToShowGuild = 21;
    /// <summary>No team can ask for a higher one.</summary>
    public const int MaxLevelRequired = 50;

    public const int MaxMember = 50;
    public const int ShortestName = 4, GuildNameLimit = 20, LongestDescription = 200, LongestMessage = 200;
    public const int PriceCreateGuild = 1000, PriceEditGuild = 200;

    /// <summary>How many can help with one ask, and what each of them gives.</summary>
    public const int MaxDonate = 5, CoinsReceived = 20;
    public const int GiftDays = 7;
}
