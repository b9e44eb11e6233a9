namespace Trillium.Screens;

/// <summary>What the home screen may open by itself.</summary>
public enum HomeStep
{
    /// <summary>A newer version of the game waits.</summary>
    Update,
    /// <summary>What the last levels brought flies into its places.</summary>
    FlyIns,
    FullChest,
    MissionPass,
    WeeklyChallenge,
    Tournament,
    GuildInvitation,
    DailyReward,
    EventOffer,
    NoAdsOffer,
    SpecialOffer,
    PiggyBank,
    Rating,
}
