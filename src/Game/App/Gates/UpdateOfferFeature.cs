using Trillium.Kit;

namespace Trillium.App;

/// <summary>Offers a newer version of the game when the home screen opens.</summary>
public sealed class UpdateOfferFeature : Feature
{
    public override IEnumerable<HomeStep> HomeSteps =>
        [new(HomeStepKind.Update, () => ForceUpdateChecker.I.CheckNeedToUpdate() is { } popUp ? HomeStep.WaitUntilClosed(popUp) : null)];
}
