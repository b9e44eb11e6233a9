namespace Trillium.Ports;

/// <summary>Support by people.</summary>
public interface ISupportDesk
{
    /// <summary>Opens the support page. Returns false if there is none: the game then shows its own help page.</summary>
    bool Show();
}
