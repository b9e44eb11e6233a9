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
        return isRead ? 0 : 1;
    }
}
