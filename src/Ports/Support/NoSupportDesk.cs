namespace Trillium.Ports;

public sealed class NoSupportDesk : ISupportDesk
{
    public bool Show() => false;
}
