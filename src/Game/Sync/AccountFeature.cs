using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.Sync;

/// <summary>Synchronizes the player's progress with their other devices while the player is at the home screen.</summary>
public sealed class AccountFeature : Feature
{
    public AccountFeature()
    {
        DeviceGarden.Initialize();
        StockChanges.I.Reported += _ => SaveChanges();
        Checkout.I.Finished += (_, result) =>
        {
            if (result == PurchaseResult.Obtained) SaveChanges();
        };
        SocialListener.I.OnLoggedIn += success =>
        {
            if (!success) return;
            GardenChoice.DeleteIfOutdated();
            SaveChanges();
        };
    }

    public override IEnumerable<HomeStep> HomeSteps => [new(HomeStepKind.OtherDevice, CloudSave.I.WaitForSync)];

    public override void OnHomeOpened(int visit) => Game.Current.Scope.Run(CloudSave.I.Sync(), "Cloud save");

    static void SaveChanges() => Game.Current.Scope.Run(CloudSave.I.SaveChanges(), "Cloud save");
}
