using Trillium.App;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tracking;

/// <summary>Asks for consent to analytics, but not before the player has won a level: new players already have to read the terms.</summary>
public sealed class LocalConsent : IConsent
{
    /// <summary>Answers that agree. The first holds only while the player's cloud is on this computer, because the question has promised that nothing
    /// leaves it. Earlier versions stored it for servers, too.</summary>
    const string LocalYes = "yes", ServerYes = "yes, also to servers";

    internal static readonly Stored<string> Answer = new("Consent", "", StorageScope.Device);

    public ConsentStatus Status { get; private set; }
    public bool IsRefused => Answer.Value == "no";
    public bool IsGranted => Answer.Value == ServerYes || (Answer.Value == LocalYes && !IsCloudRemote);

    static bool IsCloudRemote => Game.Current.Find<ICloud>()?.Address is { Length: > 0 };

    public void Update(Action<string?> onUpdated)
    {
        Status = IsGranted || IsRefused ? ConsentStatus.Obtained : GameData.GetCurrentLevel() == 0 ? ConsentStatus.NotRequired : ConsentStatus.Required;
        Game.Current.Post(() => onUpdated(null));
    }

    public void ShowFormIfRequired(Action<string?> onClosed)
    {
        if (Status != ConsentStatus.Required)
        {
            Game.Current.Post(() => onClosed(null));
            return;
        }
        Game.Current.Persistent.Add(new ConsentForm(isGranted =>
        {
            Choose(isGranted);
            onClosed(null);
        }));
    }

    /// <summary>Stores the player's answer. If consent is refused, deletes the analytics data collected so far.</summary>
    public void Choose(bool isGranted)
    {
        Answer.Value = !isGranted ? "no" : IsCloudRemote ? ServerYes : LocalYes;
        Status = ConsentStatus.Obtained;
        if (isGranted) return;
        Game.Current.Find<IAnalytics>()?.DeleteAll();
        Game.Current.Find<IUserJourney>()?.Forget();
        IPDetector.I.Forget();
    }

    public void Reset()
    {
        Answer.Delete();
        Status = ConsentStatus.Unknown;
    }
}
