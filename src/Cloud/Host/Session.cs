using System.Security.Cryptography;

namespace Trillium.Cloud;

/// <summary>The cloud's end of a line: which device is at the other, and who has signed in there.</summary>
/// <param name="all">What the cloud has done for all lines from this address.</param>
sealed class Session(CloudHost host, Action<Fields> tell, string address, Effort all, string? question) : ILine
{
    const int MostWaiting = 10;

    readonly Effort own = new();
    int waiting;

    /// <summary>What the device signs to prove its key; never the same twice.</summary>
    public string Challenge { get; } = question ?? RandomNumberGenerator.GetHexString(32, lowercase: true);

    public string Address => address;

    public string DeviceKey { get; set; } = "";
    public string UserId { get; set; } = "";

    public Caller As(string userId, Store store, CloudSettings settings) =>
        new(store, settings, userId) { DeviceKey = DeviceKey, Address = Address, Challenge = Challenge };

    /// <summary>What this device listens to, by the number that it gave.</summary>
    public Dictionary<long, Listening> Listenings { get; } = [];

    /// <summary>What it has asked for and did not get yet.</summary>
    public Queue<Request> Waiting { get; } = [];

    public bool IsFull => Volatile.Read(ref waiting) >= MostWaiting;

    /// <summary>Whose is lower comes first. Whoever opens many lines has no more time than others.</summary>
    public (double OfAll, double Own) Turn => (all.Level, own.Level);

    public void Charge(long start)
    {
        all.AddSince(start);
        own.AddSince(start);
    }

    /// <summary>So many requests more wait for their turn.</summary>
    public void Wait(int requests) => Interlocked.Add(ref waiting, requests);

    public void Send(Fields message) => host.Take(new(this, message));
    public void Tell(Fields message) => tell(message);
    public void Dispose() => host.Take(new(this, null));
}
