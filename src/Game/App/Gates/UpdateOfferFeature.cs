using Trillium.Kit;

namespace Trillium.App;

/// <summary>Offers a newer version of the game at home.</summary>
public sealed class UpdateGate : Feature
{
    public override IEnumerable<HomeStep> HomeSteps =>
        [new(HomeStepKind.Update, () => ForceUpdateChecker.I.CheckNeedToUpdate() is { } popUp ? HomeStep.WaitUntilClosed(popUp) : null)];
}
