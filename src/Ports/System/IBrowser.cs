namespace Trillium.Ports;

/// <summary>Opens pages and mail drafts outside the game.</summary>
public interface IBrowser
{
    /// <summary>False when the address is none that may be opened, or nothing here opens it.</summary>
    bool Open(string address);
}
