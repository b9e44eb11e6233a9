using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Social;

namespace Trillium.Sync;

/// <summary>Synchronizes the player's progress with their other devices: at the home screen, and after each won level.</summary>
public sealed class AccountFeature : Feature
{
    /// <summary>While the home screen or the summary of a level stays open.</summary>
    static readonly TimeSpan syncInterval = TimeSpan.FromMinutes(5);

    public AccountFeature()
    {
        DeviceGarden.Initialize();
        StockChanges.I.Reported += _ => SaveChanges();
        Checkout.I.Finished += (_, result) =>
        {
            if (result == PurchaseResult.Obtained) SaveChanges();
        };
        StateManager.I.PopUpOpened += name =>
        {
            if (name == StateClear.Id) SyncRegularly(StateManager.I.ShowingPopups[^1].Scope);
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
        SyncRegularly(StateHome.I.VisitScope);
    }

    public override void OnLevelEnd(LevelResult result)
    {
        if (result.IsWon) SaveChanges();
    }

    /// <summary>Keeps the progress up to date while a screen stays open: the player may continue on another device for hours, and must not begin a
    /// level here that they have won there.</summary>
    static void SyncRegularly(Scope scope)
    {
        var (syncedAt, wasAtHome) = (Game.Current.Time.GetTimestamp(), true);
        scope.Every(0.2f, () =>
        {
            var isAtHome = HomePopupSequence.CanOpenPopUp();
            // Measure the time by the device's clock, because the computer may sleep meanwhile.
            var isDue = Game.Current.Time.GetElapsedTime(syncedAt) >= syncInterval || (isAtHome && !wasAtHome);
            if (!isDue || !CloudSave.IsEnabled) return;
            (syncedAt, wasAtHome) = (Game.Current.Time.GetTimestamp(), isAtHome);
            // Values can be replaced only at the home page, so synchronize again as soon as the player returns there.
            if (StateManager.I.IsHomeIdle) Sync();
            else UserManager.I.LoadUser();
        });
    }

    static void Sync() => Game.Current.Scope.Run(CloudSave.I.Sync(), "Cloud save");

    static void SaveChanges() => Game.Current.Scope.Run(CloudSave.I.SaveChanges(), "Cloud save");
}
