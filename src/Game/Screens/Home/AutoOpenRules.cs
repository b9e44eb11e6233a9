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

        // What the player has earned comes before events and offers, on every visit.
        new(HomeStepKind.FlyIns, AutoOpen.Repeatedly, AutoOpen.Repeatedly, AutoOpen.Repeatedly),
        new(HomeStepKind.FullChest, AutoOpen.Repeatedly, AutoOpen.Repeatedly, AutoOpen.Repeatedly),
        new(HomeStepKind.RaceResult, AutoOpen.Once, AutoOpen.Once, AutoOpen.Once),
        new(HomeStepKind.PendingRewards, AutoOpen.Repeatedly, AutoOpen.Repeatedly, AutoOpen.Repeatedly),

        new(HomeStepKind.MissionPass, AfterAnnouncement: AutoOpen.IfNew) { Shown = new("AutoShowMP", "", StorageScope.Device) },
        new(HomeStepKind.DailyReward, FirstVisit: AutoOpen.OnceAsLast),
        // Open the special week on later visits, too, because the player may have won a chest there.
        new(HomeStepKind.SpecialWeek, AutoOpen.Once, AutoOpen.OnceAsLast, AutoOpen.Once),
        new(HomeStepKind.EventOffer, LaterVisits: AutoOpen.Once),
        new(HomeStepKind.WeeklyChallenge, AutoOpen.IfNew, AutoOpen.OnceAsLast, AutoOpen.Once) { Shown = new("AutoShowWC", "", StorageScope.Device) },
        new(HomeStepKind.Tournament, AutoOpen.IfNew, AutoOpen.OnceAsLast, AutoOpen.Once) { Shown = new("AutoShowTour", "", StorageScope.Device) },
        new(HomeStepKind.GuildInvitation, AfterAnnouncement: AutoOpen.Once),

        new(HomeStepKind.NoAdsOffer, LaterVisits: AutoOpen.OncePerRun),
        new(HomeStepKind.SpecialOffer, LaterVisits: AutoOpen.Once),
        new(HomeStepKind.PiggyBank, LaterVisits: AutoOpen.OncePerRun),
        new(HomeStepKind.Rating, LaterVisits: AutoOpen.OncePerRun),
    ];
}
