namespace Trillium.Ports;

/// <summary>Where players get help from people.</summary>
public interface ISupportDesk
{
    /// <summary>False where there is none; the game then shows its own page of help.</summary>
    bool Show();
}
