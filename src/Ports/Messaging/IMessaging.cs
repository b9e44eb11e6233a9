namespace Trillium.Ports;

/// <summary>Messages that are pushed to the device.</summary>
public interface IMessaging
{
    event Action<string>? TokenReceived;
    event Action<string>? MessageReceived;
}
