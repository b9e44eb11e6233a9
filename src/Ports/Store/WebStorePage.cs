using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>The page on the web that the settings name. Until they name one, the game came from no shop.</summary>
/// <param name="version">The one that is played.</param>
public sealed class WebStorePage(Version version) : IStorePage
{
    public bool IsThere => FirebaseRemoteConfigMgr.StorePage.Length > 0;

    /// <summary>The settings know it, once they are there.</summary>
    public void AskForUpdate(Action<bool> answer) => FirebaseRemoteConfigMgr.OnFetchedData += () =>
        Port.Answer(answer, IsThere && Version.TryParse(FirebaseRemoteConfigMgr.LatestVersion, out var latest) && latest > version);

    /// <summary>One rates it on its page.</summary>
    public void AskForReview(Action<bool> asked) => Port.Answer(asked, Open());

    public bool Open() => IsThere && Game.Current.Find<IBrowser>()?.Open(FirebaseRemoteConfigMgr.StorePage) == true;
}
