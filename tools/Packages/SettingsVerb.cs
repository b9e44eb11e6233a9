using Trillium.Board;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.SpecialWeek;

namespace Trillium.Tools;

/// <summary>Logs the mistakes in assets/configuration.json and in the files that it names. Fails if the game would ignore the whole file.</summary>
static class SettingsVerb
{
    public static int Run(string[] args)
    {
        using var fresh = new FreshGame();
        (Program.OpenCloud(fresh.Game.Get<DataFolder>(), null) as IDisposable)?.Dispose();
        var isRead = false;
        fresh.Game.Get<IRemoteConfiguration>().Fetch(succeeded => isRead = succeeded);
        FirebaseRemoteConfigMgr.Fetch();
        fresh.Input.Wait(1);
        // The files that the settings name are downloaded and checked in the background.
        while (SpecialWeekBundleManager.I.IsFetching || fresh.Game.Get<LevelBundleManager>().IsUpdating)
        {
            Thread.Sleep(5);
            fresh.Input.Wait();
        }
        WarnLocal();
        return isRead ? 0 : 1;
    }

    /// <summary>Logs settings that work here, but perhaps not for players who receive a package.</summary>
    internal static void WarnLocal()
    {
        (string Key, string? Address)[] addresses =
        [
            (FirebaseRemoteConfigMgr.CloudAddressSetting,
                StartOptions.GetCloudUrl(Game.Current.Get<IRemoteConfiguration>().Get(FirebaseRemoteConfigMgr.CloudAddressSetting))),
            ("LevelCollection", FirebaseRemoteConfigMgr.LevelCollection),
            ("SpecialWeek", SpecialWeekMasterData.ReadLocation(FirebaseRemoteConfigMgr.SpecialWeek)),
        ];
        foreach (var (key, address) in addresses)
            // This includes paths of files.
            if (Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.IsLoopback)
                Log.Warn($"Each player's computer looks for {address} on itself. If it is only on yours, replace the setting {key} before you pack the game.");
    }
}
