namespace Trillium.Ports;

/// <summary>Nothing leaves this machine, so there is nothing to consent to.</summary>
public sealed class NoConsentNeeded : IConsent
{
    public ConsentStatus Status { get; private set; }
    public bool IsFormAvailable => false;

    public void Update(Action<string?> updated)
    {
        Status = ConsentStatus.NotRequired;
        Port.Answer(updated, null);
    }

    public void ShowFormIfRequired(Action<string?> closed) => Port.Answer(closed, null);
    public void Reset() => Status = ConsentStatus.Unknown;
}
