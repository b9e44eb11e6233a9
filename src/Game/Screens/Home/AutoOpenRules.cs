using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Popups and animations that can start by themselves when the player enters the home screen, in order of priority.</summary>
static class AutoOpenRules
{
    public static readonly AutoOpenRule[] All =
    [
        new(HomeStepKind.Update, AfterAnnouncement: AutoOpen.Once, FirstVisit: AutoOpen.Once),
        new(HomeStepKind.OtherDevice, AutoOpen.Once, AutoOpen.Once, AutoOpen.Once),

        new(HomeStepKind.FlyIns, AutoOpen.Repeatedly, AutoOpen.Repeatedly, AutoOpen.Repeatedly),
        // What the player has earned, and then what is due today, comes before events and offers.
        AutoOpenRule.Always(HomeStepKind.FullChest, AutoOpen.Repeatedly),
        AutoOpenRule.Always(HomeStepKind.RaceResult),
        AutoOpenRule.Always(HomeStepKind.PendingRewards, AutoOpen.Repeatedly),
        AutoOpenRule.Always(HomeStepKind.DailyReward) with { FirstVisit = AutoOpen.OneOfThese },
        AutoOpenRule.Always(HomeStepKind.MissionPass),
        AutoOpenRule.Always(HomeStepKind.SpecialWeek),
        AutoOpenRule.Always(HomeStepKind.EventOffer),
        AutoOpenRule.Always(HomeStepKind.FullPiggyBank),

        new(HomeStepKind.WeeklyChallenge, AutoOpen.IfNew, AutoOpen.OneOfThese, AutoOpen.Once) { Shown = new("AutoShowWC", "", StorageScope.Device) },
        new(HomeStepKind.Tournament, AutoOpen.IfNew, AutoOpen.OneOfThese, AutoOpen.Once) { Shown = new("AutoShowTour", "", StorageScope.Device) },
        new(HomeStepKind.GuildInvitation, AfterAnnouncement: AutoOpen.IfNew),

        new(HomeStepKind.NoAdsOffer, LaterVisits: AutoOpen.OncePerRun),
        new(HomeStepKind.SpecialOffer, LaterVisits: AutoOpen.Once),
        new(HomeStepKind.PiggyBank, LaterVisits: AutoOpen.OncePerRun),
        new(HomeStepKind.Rating, LaterVisits: AutoOpen.OncePerRun),
    ];
}
