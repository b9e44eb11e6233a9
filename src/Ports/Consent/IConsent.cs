using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>Asks the player for consent to analytics if that is required. Callbacks receive an error message, or null on success.</summary>
public interface IConsent
{
    ConsentStatus Status { get; }
    bool IsRefused { get; }
    /// <summary>Whether the player has agreed.</summary>
    bool IsGranted { get; }
    /// <summary>Whether the player has refused consent. No analytics data may then be collected, not even on this device.</summary>
    static bool ForbidsAnalytics => Game.Current.Find<IConsent>()?.IsRefused == true;
    /// <summary>Whether analytics data may leave this device. Until the player has answered, it may only be collected.</summary>
    static bool AllowsSending => Game.Current.Find<IConsent>()?.IsGranted != false;
    /// <summary>Determines whether consent is required, and updates the status.</summary>
    void Update(Action<string?> onUpdated);
    void ShowFormIfRequired(Action<string?> onFinished);
    /// <summary>Deletes the player's decision.</summary>
    void Reset();
    /// <summary>Stores the player's decision.</summary>
    void Choose(bool isGranted) { }
}
