using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tools;

/// <summary>Logs the mistakes in assets/configuration.json. Fails if the game would ignore the whole file.</summary>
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
        return isRead ? 0 : 1;
    }
}
