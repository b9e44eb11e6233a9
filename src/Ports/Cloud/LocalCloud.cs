namespace Trillium.Ports;

/// <summary>The back end of this machine is always there.</summary>
public sealed class LocalCloud : UnreachableCloud
{
    public override void Connect(Action<bool> connected) => Port.Answer(connected, true);
}
