using Trillium.App;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tracking;

/// <summary>Asks whether the game may take notes of how it is played. New players have the terms to read, and are asked the next time.</summary>
public sealed class LocalConsent : IConsent
{
    internal static readonly Stored<string> Answer = new("Consent", "", Fate.Device);

    public ConsentStatus Status { get; private set; }
    public bool IsFormAvailable => Status == ConsentStatus.Required;
    public bool IsRefused => Answer.Value == "no";

    public void Update(Action<string?> updated)
    {
        Status = Answer.Exists ? ConsentStatus.Obtained : GameData.GetCurrentLevel() == 0 ? ConsentStatus.NotRequired : ConsentStatus.Required;
        Game.Current.Post(() => updated(null));
    }

    public void ShowFormIfRequired(Action<string?> closed)
    {
        if (!IsFormAvailable)
        {
            Game.Current.Post(() => closed(null));
            return;
        }
        Game.Current.Lasting.Add(new ConsentForm(isGranted =>
        {
            Choose(isGranted);
            closed(null);
        }));
    }

    /// <summary>Who would rather not leaves no notes behind either.</summary>
    public void Choose(bool isGranted)
    {
        Answer.Value = isGranted ? "yes" : "no";
        Status = ConsentStatus.Obtained;
        if (isGranted) return;
        Game.Current.Find<IAnalytics>()?.Forget();
        Game.Current.Find<IUserJourney>()?.Forget();
    }

    public void Reset()
    {
        Answer.Delete();
        Status = ConsentStatus.Unknown;
    }
}
