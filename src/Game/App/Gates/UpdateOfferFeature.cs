using Trillium.Kit;

namespace Trillium.App;

/// <summary>Offers a newer version of the game on the home screen, once per start.</summary>
public sealed class UpdateOfferFeature : Feature
{
    public override IEnumerable<HomeStep> HomeSteps =>
        [new(HomeStepKind.Update, () => ForceUpdateChecker.I.CheckNeedToUpdate() is { } popUp ? HomeStep.WaitUntilClosed(popUp) : null)];
}
