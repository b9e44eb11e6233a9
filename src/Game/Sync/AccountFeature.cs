using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Social;

namespace Trillium.Sync;

/// <summary>Synchronizes the player's progress with their other devices: at the home screen, and after each won level.</summary>
public sealed class AccountFeature : Feature
{
    /// <summary>While the home screen stays open.</summary>
    static readonly TimeSpan syncInterval = TimeSpan.FromMinutes(5);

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
            Game.Current.Scope.Run(CloudSave.I.SyncAfterSignIn(), "Cloud save");
        };
    }

    public override IEnumerable<HomeStep> HomeSteps => [new(HomeStepKind.OtherDevice, CloudSave.I.WaitForSync)];

    /// <summary>Otherwise, players who always close the game in a level would win the same levels on each device.</summary>
    public override string? ReasonToGoHome =>
        CloudSave.HigherRemoteLevel is { } level ? $"Your level {NumberLabel.GroupThousands(level + 1)} awaits you at home!" : null;

    public override void OnHomeOpened(int visit)
    {
        Sync();
        var syncedAt = Game.Current.Time.GetTimestamp();
        // The player may continue on another device for hours while the game stays open on this one. Measure the time by the device's clock: the
        // computer may sleep meanwhile, and the player must not begin a level that they have won elsewhere.
        StateHome.I.VisitScope.Every(1, () =>
        {
            if (Game.Current.Time.GetElapsedTime(syncedAt) < syncInterval || !CloudSave.IsEnabled || !StateManager.I.IsHomeIdle) return;
            syncedAt = Game.Current.Time.GetTimestamp();
            Sync();
        });
    }

    public override void OnLevelEnd(LevelResult result)
    {
        if (result.IsWon) SaveChanges();
    }

    static void Sync() => Game.Current.Scope.Run(CloudSave.I.Sync(), "Cloud save");

    static void SaveChanges() => Game.Current.Scope.Run(CloudSave.I.SaveChanges(), "Cloud save");
}
