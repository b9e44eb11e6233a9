using Trillium.Cloud;

namespace Trillium.SocialScreens;

/// <summary>Limits and prices for all teams.</summary>
static class TeamRules
{
    /// <summary>Level from which players can use teams, counted from 1.</summary>
    public const int LevelToShowGuild = 21;
    /// <summary>Maximum level that a team can require.</summary>
    public const int MaxLevelRequired = 50;

    /// <summary>Maximum length that fits the chat. The cloud accepts longer messages.</summary>
    public const int MaxMessageLength = 200;
    public const int PriceCreateGuild = 1000, PriceEditGuild = 200;
    public const int GiftLifetimeDays = 7;

    public static int MaxMember => CloudSettings.Default.MaxGuildMembers;
    public static int MinNameLength => CloudSettings.Default.MinGuildNameLength;
    public static int GuildNameLimit => CloudSettings.Default.MaxGuildNameLength;
    public static int MaxDescriptionLength => CloudSettings.Default.MaxDescriptionLength;

    /// <summary>Maximum number of gifts for one request, each from another member.</summary>
    public static int MaxDonate => CloudSettings.Default.MaxGiftsPerRequest;
}
