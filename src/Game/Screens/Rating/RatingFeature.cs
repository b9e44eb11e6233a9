using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>Asks for a rating from a certain level on, at most once a day until the player answers.</summary>
public sealed class RatingFeature : Feature
{
    /// <summary>Key of the date on which the player was last asked.</summary>
    const string LastAskedKey = "RateShow";

    public override IEnumerable<HomeStep> HomeSteps => [new(HomeStepKind.Rating, AskIfDue)];

    static IEnumerator<Wait>? AskIfDue()
    {
        var isDue = RatingController.CanRate && !RatingController.IsRated() && GameData.LevelNumber >= Constant.LvShowRating
            && TimeServerManager.Throttle.IsNewDay(LastAskedKey);
        if (!isDue) return null;
        TimeServerManager.Throttle.RecordNow(LastAskedKey);
        // With fewer than five stars the player writes a mail, which needs a recipient.
        var popUp = StateManager.I.LoadPopup(FirebaseRemoteConfigMgr.FakeRating && FeedbackMail.HasRecipient ? StateFakeRating.Id : StateRating.Id);
        return popUp is null ? null : HomeStep.WaitUntilClosed(popUp);
    }
}
