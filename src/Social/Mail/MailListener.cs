using Trillium.Engine;

namespace Trillium.Social;

/// <summary>Events of the player's mailbox.</summary>
public sealed class MailListener
{
    public static MailListener I => Game.Current.Get(() => new MailListener());

    public Action? OnListening { get; set; }
    public Action? OnStopListening { get; set; }

    /// <summary>Raised with the player's mails after subscribing, and again when they change.</summary>
    public Action<IReadOnlyList<MailMessage>>? OnReloaded { get; set; }
}
