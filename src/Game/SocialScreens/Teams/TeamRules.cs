using Trillium.Cloud;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Limits and prices for all teams.</summary>
static class TeamRules
{
    /// <summary>Level from which players can use teams, counted from 1. If you change it, also change MinMemberLevel in the cloud.</summary>
    public const int LevelToShowGuild = 21;
    /// <summary>Maximum level that a team can require.</summary>
    public const int MaxLevelRequired = 50;

    /// <summary>Maximum length that fits the chat. The cloud accepts longer messages.</summary>
    public const int MaxMessageLength = 200;
    public const int PriceCreateGuild = 1000, PriceEditGuild = 200;
    public const int GiftLifetimeDays = 7;

    /// <summary>Returns why teams are not available to the player now; null if they are. Members can use theirs at any level: they may have
    /// chosen a less advanced garden.</summary>
    public static PlaceholderReason? FindObstacle() => SocialAccountData.FindObstacle(SocialAccountData.HasGuild ? 0 : LevelToShowGuild);

    public static int MaxMember => CloudSettings.Default.MaxGuildMembers;
    public static int MinNameLength => CloudSettings.Default.MinGuildNameLength;
    public static int GuildNameLimit => CloudSettings.Default.MaxGuildNameLength;
    public static int MaxDescriptionLength => CloudSettings.Default.MaxDescriptionLength;

    /// <summary>Maximum number of gifts for one request, each from another member.</summary>
    public static int MaxDonate => CloudSettings.Default.MaxGiftsPerRequest;
}
