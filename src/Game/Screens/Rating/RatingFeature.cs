using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>Asks players who have come some way how they like the game: once a day until they answer, and only where it can be rated.</summary>
public sealed class RatingFeature : Feature
{
    /// <summary>The day on which the player was asked last.</summary>
    const string Asked = "RateShow";

    public override IEnumerable<HomeStep> Steps => [new(HomeMoment.Rating, Ask)];

    static IEnumerator<Wait>? Ask()
    {
        var isDue = RatingController.CanRate && !RatingController.IsRated() && GameData.GetCurrentLevel() + 1 >= Constant.LvShowRating
            && TimeServerManager.Throttle.IsNewDay(Asked);
        if (!isDue) return null;
        TimeServerManager.Throttle.Mark(Asked);
        // Fewer than five stars lead to a letter, which needs somebody who reads it.
        var popUp = StateManager.I.LoadPopup(FirebaseRemoteConfigMgr.FakeRating && FeedbackMail.HasReader ? StateFakeRating.Id : StateRating.Id);
        return popUp is null ? null : HomeStep.UntilClosed(popUp);
    }
}
