namespace Trillium.Ports;

/// <summary>A service in which people answer the player's questions.</summary>
public interface ISupportDesk
{
    /// <summary>Opens the support page. Returns false if there is none: the game then shows its own help page.</summary>
    bool Show();
}
