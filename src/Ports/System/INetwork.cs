namespace Trillium.Ports;

public interface INetwork
{
    /// <summary>Whether any network can be reached; cheap enough to ask in every frame.</summary>
    bool IsReachable { get; }
}
