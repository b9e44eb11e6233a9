using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>All that the home screen opens by itself, in the order in which it does.</summary>
static class HomeOrder
{
    public static readonly HomeTurn[] Turns =
    [
        new(HomeMoment.Update, AfterNews: Turn.Once, FirstVisit: Turn.Once),
        new(HomeMoment.OtherDevice, Turn.Once, Turn.Once, Turn.Once),

        // What the player has earned comes first, on every visit.
        new(HomeMoment.FlyIns, Turn.EachTime, Turn.EachTime, Turn.EachTime),
        new(HomeMoment.FullChest, Turn.EachTime, Turn.EachTime, Turn.EachTime),
        new(HomeMoment.PendingRewards, Turn.EachTime, Turn.EachTime, Turn.EachTime),

        new(HomeMoment.MissionPass, AfterNews: Turn.IfNew) { Shown = new("AutoShowMP", "", Fate.Device) },
        new(HomeMoment.DailyReward, FirstVisit: Turn.AsLast),
        // Who comes from its games with a chest sees it on the map.
        new(HomeMoment.SpecialWeek, Turn.Once, Turn.AsLast, Turn.Once),
        new(HomeMoment.EventOffer, LaterVisits: Turn.Once),
        new(HomeMoment.WeeklyChallenge, Turn.IfNew, Turn.AsLast, Turn.Once) { Shown = new("AutoShowWC", "", Fate.Device) },
        new(HomeMoment.Tournament, Turn.IfNew, Turn.AsLast, Turn.Once) { Shown = new("AutoShowTour", "", Fate.Device) },
        new(HomeMoment.GuildInvitation, AfterNews: Turn.Once),

        new(HomeMoment.NoAdsOffer, LaterVisits: Turn.OnceARun),
        new(HomeMoment.SpecialOffer, LaterVisits: Turn.Once),
        new(HomeMoment.PiggyBank, LaterVisits: Turn.OnceARun),
        new(HomeMoment.Rating, LaterVisits: Turn.OnceARun),
    ];
}
