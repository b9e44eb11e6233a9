using Trillium.Engine;

namespace Trillium.Social;

/// <summary>Hears of the player's mail box.</summary>
public sealed class MailListener
{
    public static MailListener I => Game.Current.Get(() => new MailListener());

    public Action? OnListening { get; set; }
    public Action? OnStopListening { get; set; }

    /// <summary>Told all that is in the box, at first and after each change.</summary>
    public Action<IReadOnlyList<MailMessage>>? OnReloaded { get; set; }
}
