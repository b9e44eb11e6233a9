using Trillium.Cloud;

namespace Trillium.Ports;

/// <summary>What the cloud does for a player in one step, all of it or nothing.</summary>
public interface IFunctions
{
    void Call(string name, Fields arguments, Action<Answer<Fields>> answer);
}
