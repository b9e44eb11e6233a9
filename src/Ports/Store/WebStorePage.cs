using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>A web page whose URL is in the settings. Without a URL, the game counts as not installed from a store.</summary>
/// <param name="version">The running version.</param>
public sealed class WebStorePage(Version version) : IStorePage
{
    public bool IsAvailable => FirebaseRemoteConfigMgr.StorePage.Length > 0;

    /// <summary>Waits for the settings, which contain the latest version.</summary>
    public void CheckForUpdate(Action<bool> callback) => FirebaseRemoteConfigMgr.OnFetchedData += () =>
        Callback.Post(callback, IsAvailable && Version.TryParse(FirebaseRemoteConfigMgr.LatestVersion, out var latest) && latest > version);

    /// <summary>Opens the page, where the player can rate the game.</summary>
    public void RequestReview(Action<bool> callback) => Callback.Post(callback, Open());

    public bool Open() => IsAvailable && Game.Current.Find<IBrowser>()?.Open(FirebaseRemoteConfigMgr.StorePage) == true;
}
