using Trillium.Cloud;

namespace Trillium.Tools;

/// <summary>A connection that sometimes breaks, and on which some answers arrive twice.</summary>
sealed class UnreliableConnection : ICloudConnection
{
    readonly CloudHost host;
    readonly Action<Fields> onMessage;
    readonly Random random;
    ICloudConnection connection;
    int connectionNumber;

    public UnreliableConnection(CloudHost host, Action<Fields> onMessage, Random random)
    {
        (this.host, this.onMessage, this.random) = (host, onMessage, random);
        connection = Open();
    }

    public void Send(Fields message)
    {
        var randomNumber = random.Next(60);
        if (randomNumber != 0) connection.Send(message);
        if (randomNumber > 1) return;
        connection.Dispose();
        connection = Open();
    }

    public void Dispose()
    {
        connectionNumber++;
        connection.Dispose();
    }

    ICloudConnection Open()
    {
        var openedNumber = ++connectionNumber;
        return host.Connect(message =>
        {
            // Messages in transit are lost when a connection breaks.
            if (openedNumber != connectionNumber) return;
            onMessage(message);
            if (message.ContainsKey("answer") && random.Next(20) == 0) onMessage(message);
        });
    }
}
