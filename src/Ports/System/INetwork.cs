namespace Trillium.Ports;

public interface INetwork
{
    /// <summary>Whether any network is available. Fast enough to call in every frame.</summary>
    bool IsReachable { get; }
}
