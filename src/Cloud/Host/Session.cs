using System.Security.Cryptography;

namespace Trillium.Cloud;

/// <summary>The host's end of a connection: the client's key, user, subscriptions and requests.</summary>
/// <param name="addressUsage">Usage of all connections from this address.</param>
sealed class Session(CloudHost host, Action<Fields> onMessage, string address, UsageMeter addressUsage, string? challenge) : ICloudConnection
{
    const int MaxPendingRequests = 10;

    readonly UsageMeter connectionUsage = new();
    int pendingCount;

    /// <summary>Signed by the client to prove its key. Never repeated.</summary>
    public string Challenge { get; } = challenge ?? RandomNumberGenerator.GetHexString(32, lowercase: true);

    public string Address => address;

    /// <summary>The client's public key; empty until the client has proved that it owns the key.</summary>
    public string DeviceKey { get; set; } = "";
    /// <summary>Empty if no user is signed in.</summary>
    public string UserId { get; set; } = "";

    public Caller CreateCaller(string userId, Store store, CloudSettings settings) =>
        new(store, settings, userId) { DeviceKey = DeviceKey, Address = Address, Challenge = Challenge };

    /// <summary>By the ids that the client has chosen.</summary>
    public Dictionary<long, ServerSubscription> Subscriptions { get; } = [];

    public Queue<Request> PendingRequests { get; } = [];

    public bool IsFull => Volatile.Read(ref pendingCount) >= MaxPendingRequests;

    /// <summary>The session with the lowest usage is served first. The address counts before the connection, so that many connections bring no
    /// advantage.</summary>
    public (double OfAddress, double OfConnection) Usage => (addressUsage.Level, connectionUsage.Level);

    public void AddUsageSince(long start)
    {
        addressUsage.AddTimeSince(start);
        connectionUsage.AddTimeSince(start);
    }

    public void AddPending(int requests) => Interlocked.Add(ref pendingCount, requests);

    public void Send(Fields message) => host.Enqueue(new(this, message));
    public void SendToClient(Fields message) => onMessage(message);
    public void Dispose() => host.Enqueue(new(this, null));
}
