namespace Trillium.Kit;

/// <summary>Popups and animations that the home screen may start by itself. Their order and frequency are in <c>AutoOpenRules</c>.</summary>
public enum HomeStepKind
{
    /// <summary>A newer version of the game is available.</summary>
    Update,
    /// <summary>Waits for progress that the player has made on another device.</summary>
    OtherDevice,
    /// <summary>Items collected in the last levels fly to a chest or a button.</summary>
    FlyIns,
    FullChest,
    /// <summary>The result of a race that has ended.</summary>
    RaceResult,
    /// <summary>Earned rewards that the player has not opened yet.</summary>
    PendingRewards,
    MissionPass,
    WeeklyChallenge,
    Tournament,
    GuildInvitation,
    DailyReward,
    /// <summary>A feast: a seasonal event with a map of games.</summary>
    SpecialWeek,
    EventOffer,
    /// <summary>The piggy bank, if no further coins fit into it.</summary>
    FullPiggyBank,
    NoAdsOffer,
    /// <summary>The bundle for beginners.</summary>
    SpecialOffer,
    PiggyBank,
    /// <summary>Asks the player to rate the game.</summary>
    Rating,
}
