using System.Security.Cryptography;

namespace Trillium.Cloud;

/// <summary>The host's end of a client's connection: the client's key, user, subscriptions and requests.</summary>
/// <param name="networkUsage">Processing time used by connections from the same network: an IP address or, for IPv6, an address range.</param>
sealed class Session(CloudHost host, Action<Fields> onMessage, string networkAddress, UsageMeter networkUsage, string? challenge) : ICloudConnection
{
    const int MaxPendingRequests = 10;

    readonly UsageMeter connectionUsage = new();
    /// <summary>Includes requests that are not yet in <see cref="PendingRequests"/>.</summary>
    int pendingCount;

    /// <summary>Text that the client signs to prove that it owns its key. Different for each connection.</summary>
    public string Challenge { get; } = challenge ?? RandomNumberGenerator.GetHexString(32, lowercase: true);

    public string NetworkAddress => networkAddress;

    /// <summary>The client's public key; empty until the client has proved that it owns the key.</summary>
    public string DeviceKey { get; set; } = "";
    /// <summary>Empty if no user is signed in.</summary>
    public string UserId { get; set; } = "";

    public Caller CreateCaller(string userId, Store store, CloudSettings settings) =>
        new(store, settings, userId) { DeviceKey = DeviceKey, NetworkAddress = NetworkAddress, Challenge = Challenge };

    /// <summary>The client's subscriptions, by the ids that it has chosen for them.</summary>
    public Dictionary<long, ServerSubscription> Subscriptions { get; } = [];

    public Queue<Request> PendingRequests { get; } = [];

    public bool IsFull => Volatile.Read(ref pendingCount) >= MaxPendingRequests;

    /// <summary>Recent usage, by which clients are compared. The network comes first, so that opening many connections brings no advantage.</summary>
    public (double OfNetwork, double OfConnection) Usage => (networkUsage.RecentUsage, connectionUsage.RecentUsage);

    public void AddUsageSince(long start)
    {
        networkUsage.AddTimeSince(start);
        connectionUsage.AddTimeSince(start);
    }

    public void ChangePendingCount(int difference) => Interlocked.Add(ref pendingCount, difference);

    /// <summary>Passes a message from the client to the host.</summary>
    public void Send(Fields message) => host.Enqueue(new(this, message));
    public void SendToClient(Fields message) => onMessage(message);
    public void Dispose() => host.Enqueue(new(this, null));
}
