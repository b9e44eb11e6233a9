using Trillium.Cloud;

namespace Trillium.SocialScreens;

/// <summary>What holds for all teams. Where the cloud has a word in it, it is the cloud's.</summary>
static class TeamRules
{
    /// <summary>The level, as the player sees it, from which one can be in a team.</summary>
    public const int LevelToShowGuild = 21;
    /// <summary>No team can ask for a higher one.</summary>
    public const int MaxLevelRequired = 50;

    /// <summary>The cloud takes longer ones, but they do not fit the chat.</summary>
    public const int LongestMessage = 200;
    public const int PriceCreateGuild = 1000, PriceEditGuild = 200;
    public const int GiftDays = 7;

    public static int MaxMember => CloudSettings.Default.MaxMembers;
    public static int ShortestName => CloudSettings.Default.MinGuildNameLength;
    public static int GuildNameLimit => CloudSettings.Default.MaxGuildNameLength;
    public static int LongestDescription => CloudSettings.Default.MaxDescriptionLength;

    /// <summary>How many can help with one ask.</summary>
    public static int MaxDonate => CloudSettings.Default.MaxGifts;
}
