namespace Trillium.Kit;

/// <summary>What the home screen may open by itself. AutoOpenRules, beside that screen, tells in which order and how often.</summary>
public enum HomeMoment
{
    /// <summary>A newer version of the game waits.</summary>
    Update,
    /// <summary>What was played on another device.</summary>
    OtherDevice,
    /// <summary>What the last levels brought flies into its places.</summary>
    FlyIns,
    FullChest,
    /// <summary>Boxes with rewards that were earned and not opened yet.</summary>
    PendingRewards,
    MissionPass,
    WeeklyChallenge,
    Tournament,
    GuildInvitation,
    DailyReward,
    SpecialWeek,
    EventOffer,
    NoAdsOffer,
    SpecialOffer,
    PiggyBank,
    Rating,
}
