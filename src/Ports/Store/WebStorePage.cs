using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>Uses a web page, whose URL is in the settings, as the game's page in the store.</summary>
/// <param name="version">Version of the running game.</param>
public sealed class WebStorePage(Version version) : IStorePage
{
    public bool IsAvailable => FirebaseRemoteConfigMgr.StorePageUrl.Length > 0;

    /// <summary>Waits for the settings, which contain the latest version.</summary>
    public void CheckForUpdate(Action<bool> callback) => FirebaseRemoteConfigMgr.OnFetchedData += () =>
        Callback.Post(callback, IsAvailable && Version.TryParse(FirebaseRemoteConfigMgr.LatestVersion, out var latest) && latest > version);

    /// <summary>Opens the page, where the player can rate the game.</summary>
    public void RequestReview(Action<bool> callback) => Callback.Post(callback, OpenPage());

    public bool OpenPage() => IsAvailable && Game.Current.Find<IBrowser>()?.Open(FirebaseRemoteConfigMgr.StorePageUrl) == true;
}
