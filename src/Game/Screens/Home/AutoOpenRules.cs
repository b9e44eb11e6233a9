using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Everything that the home screen opens automatically, in this order.</summary>
static class AutoOpenRules
{
    public static readonly AutoOpenRule[] All =
    [
        new(HomeMoment.Update, AfterAnnouncement: AutoOpen.Once, FirstVisit: AutoOpen.Once),
        new(HomeMoment.OtherDevice, AutoOpen.Once, AutoOpen.Once, AutoOpen.Once),

        // What the player has earned comes first, on every visit.
        new(HomeMoment.FlyIns, AutoOpen.Repeatedly, AutoOpen.Repeatedly, AutoOpen.Repeatedly),
        new(HomeMoment.FullChest, AutoOpen.Repeatedly, AutoOpen.Repeatedly, AutoOpen.Repeatedly),
        new(HomeMoment.PendingRewards, AutoOpen.Repeatedly, AutoOpen.Repeatedly, AutoOpen.Repeatedly),

        new(HomeMoment.MissionPass, AfterAnnouncement: AutoOpen.IfNew) { Shown = new("AutoShowMP", "", Fate.Device) },
        new(HomeMoment.DailyReward, FirstVisit: AutoOpen.OnceAsLast),
        // Also on later visits: a player who has won a chest in its mini-games sees it on the map.
        new(HomeMoment.SpecialWeek, AutoOpen.Once, AutoOpen.OnceAsLast, AutoOpen.Once),
        new(HomeMoment.EventOffer, LaterVisits: AutoOpen.Once),
        new(HomeMoment.WeeklyChallenge, AutoOpen.IfNew, AutoOpen.OnceAsLast, AutoOpen.Once) { Shown = new("AutoShowWC", "", Fate.Device) },
        new(HomeMoment.Tournament, AutoOpen.IfNew, AutoOpen.OnceAsLast, AutoOpen.Once) { Shown = new("AutoShowTour", "", Fate.Device) },
        new(HomeMoment.GuildInvitation, AfterAnnouncement: AutoOpen.Once),

        new(HomeMoment.NoAdsOffer, LaterVisits: AutoOpen.OncePerRun),
        new(HomeMoment.SpecialOffer, LaterVisits: AutoOpen.Once),
        new(HomeMoment.PiggyBank, LaterVisits: AutoOpen.OncePerRun),
        new(HomeMoment.Rating, LaterVisits: AutoOpen.OncePerRun),
    ];
}
