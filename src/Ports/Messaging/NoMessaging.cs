namespace Trillium.Ports;

/// <summary>A desktop is not called on.</summary>
public sealed class NoMessaging : IMessaging
{
    public event Action<string>? TokenReceived { add { } remove { } }
    public event Action<string>? MessageReceived { add { } remove { } }
}
