using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>Asks the player for consent where the law wants it. Errors are texts; null means it went well.</summary>
public interface IConsent
{
    ConsentStatus Status { get; }
    bool IsFormAvailable { get; }
    /// <summary>The player was asked and would rather not.</summary>
    bool IsRefused { get; }
    /// <summary>Whether the one who plays now has said no to notes of how they play, wherever those would go.</summary>
    static bool ForbidsNotes => Game.Current.Find<IConsent>()?.IsRefused == true;
    void Update(Action<string?> updated);
    void ShowFormIfRequired(Action<string?> closed);
    void Reset();
    /// <summary>The player has made up their mind, and may do so again at any time.</summary>
    void Choose(bool isGranted) { }
}
