using System.Security.Cryptography;

namespace Trillium.Cloud;

/// <summary>The client's end of a connection to the cloud. After a reconnect, retries pending requests and renews subscriptions. Use it only on the
/// thread on which <paramref name="post"/> runs its actions.</summary>
/// <param name="connect">Opens a connection that passes received messages to the given delegate.</param>
/// <param name="canReconnect">Whether the connection can break and come back. Requests then carry an idempotency key.</param>
public sealed class CloudClient(Func<Action<Fields>, ICloudConnection> connect, DeviceKey key, Action<Action> post, bool canReconnect) : IDisposable
{
    public const string Unreachable = "The cloud cannot be reached";

    /// <summary>Error if the account was deleted or no longer knows this device. The client has to sign in again.</summary>
    public const string AccountGone = "This account is gone";

    /// <summary>Error if the player or the device has recently requested the same kind of gift.</summary>
    public const string GiftRequestTooEarly = "It is too early to ask again";

    /// <summary>Error if too many of the player's chat messages are stored. The player can write again once the earliest has expired.</summary>
    public const string TooManyMessages = "This was enough for a week";

    /// <summary>Error if an administrator keeps the player from writing messages.</summary>
    public const string Muted = "This player is muted";

    /// <summary>Errors if a player cannot join a team because it was deleted or has no free place.</summary>
    public const string TeamGone = "There is no such team", TeamFull = "This team is full";

    readonly string idempotencyKeyPrefix = RandomNumberGenerator.GetHexString(16, lowercase: true);
    readonly SortedDictionary<long, (Fields Message, Credential? Credential, Action<Answer<object?>> Callback)> pendingRequests = [];
    readonly Dictionary<long, ClientSubscription> subscriptions = [];
    readonly List<Action<bool>> connectCallbacks = [];
    ICloudConnection? connection;
    string currentChallenge = "";
    long lastId, authenticationRequestId;

    /// <summary>Raised when the cloud has sent its time, after a successful connect.</summary>
    public event Action<DateTimeOffset>? ServerTimeReceived;

    public CloudUser? User { get; private set; }

    /// <summary>Permanent id of the cloud that was connected last; empty before the first connection and for servers of earlier versions. Proves nothing:
    /// a server can send any id.</summary>
    public string CloudId { get; private set; } = "";

    /// <summary>Whether the cloud has accepted the device's key. Can stay true for a while after the connection is lost.</summary>
    public bool IsConnected { get; private set; }

    /// <summary>Whether the cloud cannot be used at the moment. Requests then fail at once.</summary>
    public bool IsOffline { get; private set; }

    /// <summary>Whether the server is too old for this client and has to be upgraded first.</summary>
    public bool IsServerOutdated { get; private set; }

    /// <summary>Calls back with whether the cloud can be reached, as far as is known. If the connection is lost, tries to restore it at
    /// once.</summary>
    public void Connect(Action<bool> callback)
    {
        var isReconnecting = connection?.RequestReconnect() == true;
        if (IsConnected || (IsOffline && !isReconnecting))
        {
            var isConnected = IsConnected;
            post(() => callback(isConnected));
            return;
        }
        connectCallbacks.Add(callback);
        EnsureConnection();
    }

    /// <summary>Takes ownership of the message: do not change it afterwards.</summary>
    /// <param name="credential">An identity at a sign-in provider that the request has to prove; null if none is needed.</param>
    public void SendRequest(string operation, Fields message, Action<Answer<object?>> callback, Credential? credential = null)
    {
        if (IsOffline)
        {
            post(() => callback(Answer<object?>.Failed(Unreachable)));
            return;
        }
        EnsureConnection();
        message["do"] = operation;
        message["number"] = ++lastId;
        message["user"] = User?.Id ?? "";
        if (canReconnect) message["once"] = $"{idempotencyKeyPrefix}{lastId}";
        pendingRequests.Add(lastId, (message, credential, callback));
        if (IsConnected) Send(message, credential);
    }

    /// <summary>Sends a request whose answer is the signed-in user: to sign in, or to change the account.</summary>
    public void RequestUser(string operation, Fields message, Action<Answer<CloudUser>> callback, Credential? credential = null) =>
        SendRequest(operation, message, result =>
        {
            if (result.Value is Fields user) User = WireFormat.ReadUser(user);
            callback(result.Value is Fields ? User! : Answer<CloudUser>.Failed(result.Error ?? Unreachable));
        }, credential);

    /// <summary>Returns message fields that prove an identity at a sign-in provider. They are valid only on the current connection.</summary>
    public Fields CreateProof(Credential credential)
    {
        using var providerKey = DeviceKey.FromPrivateKey(credential.Token);
        return new()
        {
            ["provider"] = credential.ProviderId,
            ["key"] = providerKey?.PublicKey,
            ["signature"] = providerKey?.Sign(currentChallenge),
        };
    }

    public void SignOut()
    {
        User = null;
        if (IsConnected) connection!.Send(new() { ["do"] = "signOut" });
    }

    public IDisposable Subscribe(Query query, Action<IReadOnlyList<Document>> onChanged)
    {
        EnsureConnection();
        var subscription = new ClientSubscription(++lastId, query, onChanged, Unsubscribe);
        subscriptions.Add(subscription.Id, subscription);
        if (IsConnected) connection!.Send(subscription.CreateRequest());
        return subscription;
    }

    public void Dispose() => connection?.Dispose();

    void EnsureConnection() => connection ??= connect(message =>
    {
        // Sign on the connection's thread: on the game's main thread this would delay a frame.
        if (message.GetString("challenge") is { Length: > 0 } challenge) AnswerChallenge(challenge);
        else post(() => Receive(message));
    });

    void AnswerChallenge(string challenge)
    {
        try
        {
            var signature = key.Sign(challenge);
            post(() => Authenticate(challenge, signature));
        }
        catch (Exception)
        {
            // Some systems cannot create a key, and the exception varies. Without a key the cloud would reject this client.
            post(() => GoOffline());
        }
    }

    void Send(Fields message, Credential? credential) => connection!.Send(credential is null ? message : message.Merge(CreateProof(credential)));

    void Unsubscribe(ClientSubscription subscription)
    {
        if (subscriptions.Remove(subscription.Id) && IsConnected) connection!.Send(new() { ["do"] = "stop", ["listener"] = subscription.Id });
    }

    void Receive(Fields message)
    {
        if (message.ContainsKey("answer")) CompleteRequest(message);
        else if (message.ContainsKey("cut")) GoOffline(message.GetBool("older"));
        else if (message.ContainsKey("listener")) subscriptions.GetValueOrDefault(message.GetLong("listener"))?.SetResult(message);
        else
            foreach (var subscription in subscriptions.Values.Where(subscription => subscription.LiveQueryId == message.GetLong("live")))
                post(() => subscription.ApplyChange(message));
    }

    /// <summary>Proves to the cloud that this device owns its key.</summary>
    void Authenticate(string challenge, string signature)
    {
        currentChallenge = challenge;
        IsConnected = false;
        authenticationRequestId = ++lastId;
        // The new connection may lead to another server, where live queries have other ids.
        foreach (var subscription in subscriptions.Values) subscription.Detach();
        connection!.Send(new()
        {
            ["do"] = "greet", ["number"] = authenticationRequestId, ["key"] = key.PublicKey, ["signature"] = signature, ["user"] = User?.Id ?? "",
        });
    }

    void CompleteRequest(Fields message)
    {
        if (message.GetLong("answer") == authenticationRequestId) CompleteAuthentication(message);
        else if (pendingRequests.Remove(message.GetLong("answer"), out var request))
            request.Callback(new(message.GetValueOrDefault("value"), message.GetValueOrDefault("error") as string));
    }

    void CompleteAuthentication(Fields response)
    {
        if (response.ContainsKey("error"))
        {
            GoOffline();
            return;
        }
        (IsConnected, IsOffline, IsServerOutdated) = (true, false, false);
        // Accept only the usual format: the game uses the id in the keys of stored values.
        CloudId = Guid.TryParseExact(response.GetString("cloud"), "N", out var cloudId) ? $"{cloudId:N}" : "";
        foreach (var (id, (message, credential, callback)) in pendingRequests.ToList())
        {
            // Fail requests that were sent for another user: they must not be executed for the current one.
            if (message.GetString("user") == (User?.Id ?? "")) Send(message, credential);
            else if (pendingRequests.Remove(id)) post(() => callback(Answer<object?>.Failed(Unreachable)));
        }
        foreach (var subscription in subscriptions.Values) connection!.Send(subscription.CreateRequest());
        // Older servers do not send the time.
        if (response.GetTimestamp("time") is { } time) ServerTimeReceived?.Invoke(time.Time);
        RunConnectCallbacks(true);
    }

    void GoOffline(bool isServerOutdated = false)
    {
        (IsConnected, IsOffline, IsServerOutdated) = (false, true, isServerOutdated);
        foreach (var (_, _, callback) in pendingRequests.Values) post(() => callback(Answer<object?>.Failed(Unreachable)));
        pendingRequests.Clear();
        RunConnectCallbacks(false);
    }

    void RunConnectCallbacks(bool isConnected)
    {
        foreach (var callback in connectCallbacks) post(() => callback(isConnected));
        connectCallbacks.Clear();
    }
}
