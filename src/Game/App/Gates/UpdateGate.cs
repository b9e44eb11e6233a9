using Trillium.Kit;

namespace Trillium.App;

/// <summary>Offers a newer version of the game at home.</summary>
public sealed class UpdateGate : Feature
{
    public override IEnumerable<HomeStep> Steps =>
        [new(HomeMoment.Update, () => ForceUpdateChecker.I.CheckNeedToUpdate() is { } popUp ? HomeStep.UntilClosed(popUp) : null)];
}
