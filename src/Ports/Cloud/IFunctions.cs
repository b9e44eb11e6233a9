using Trillium.Cloud;

namespace Trillium.Ports;

/// <summary>Functions that the cloud executes for a player, each completely or not at all.</summary>
public interface IFunctions
{
    void Call(string name, Fields arguments, Action<Answer<Fields>> callback);
}
