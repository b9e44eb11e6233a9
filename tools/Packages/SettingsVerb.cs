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

    /// <summary>Logs settings that work here, but not for players who receive a package.</summary>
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
                Log.Warn($"The setting {key} names {address}, which other computers cannot open. Replace it before you pack the game for them.");
    }
}
