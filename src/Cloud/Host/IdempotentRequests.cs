namespace Trillium.Cloud;

/// <summary>Executes each request once: when a client retries it after a reconnect, it gets the first answer.</summary>
static class IdempotentRequests
{
    static readonly TimeSpan retention = TimeSpan.FromHours(1);

    /// <param name="idempotencyKey">Chosen by the client; empty if it never repeats the request.</param>
    public static object? Execute(Caller caller, string idempotencyKey, Func<object?> execute)
    {
        if (idempotencyKey.Length == 0) return execute();
        var path = new DocumentPath(Collections.SavedAnswer, DeviceKey.Hash(caller.DeviceKey + idempotencyKey));
        if (caller.Store.Read(path) is { Exists: true } previous)
            return previous.Fields.GetString("document") is { Length: > 0 } documentPath ? WireFormat.Write(DocumentOperations.GetView(caller,
                caller.Store.Read(DocumentPath.Parse(documentPath))))
                : previous.Fields.GetValueOrDefault("value");
        var value = execute();
        // A document is stored already: keep only its path. A repeated request gets its current content.
        var entry = WireFormat.IsDocument(value, out var document) ? new Fields { ["document"] = document } : new() { ["value"] = value };
        entry["ttl"] = Timestamp.From(caller.Store.UtcNow + retention);
        caller.Store.Write(path, entry);
        return value;
    }
}
