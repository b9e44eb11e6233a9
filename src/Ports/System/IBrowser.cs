namespace Trillium.Ports;

/// <summary>Opens web pages and email drafts outside the game.</summary>
public interface IBrowser
{
    /// <summary>Returns false if the address is not allowed or cannot be opened.</summary>
    bool Open(string address);
}
