namespace Trillium.Cloud;

/// <summary>Recognizes requests that a client repeats after a reconnect, and returns the saved answer instead of executing them again.</summary>
static class IdempotentRequests
{
    static readonly TimeSpan retention = TimeSpan.FromHours(1);

    /// <param name="idempotencyKey">Chosen by the client, and the same when it repeats the request. Empty if it never does.</param>
    public static object? Execute(Caller caller, string idempotencyKey, Func<object?> execute)
    {
        if (idempotencyKey.Length == 0) return execute();
        var path = new DocumentPath(Collections.SavedAnswer, DeviceKey.Hash(caller.DeviceKey + idempotencyKey));
        if (caller.Store.Read(path) is { Exists: true } savedAnswer)
            return savedAnswer.Fields.GetString("document") is { Length: > 0 } documentPath ? WireFormat.Write(DocumentOperations.GetView(caller,
                caller.Store.Read(DocumentPath.Parse(documentPath))))
                : savedAnswer.Fields.GetValueOrDefault("value");
        var value = execute();
        // If the answer is a document, save only its path. A repeated request then gets the document's current content.
        var entry = WireFormat.TryGetDocumentPath(value, out var answerPath) ? new Fields { ["document"] = answerPath } : new() { ["value"] = value };
        entry["ttl"] = Timestamp.From(caller.Store.UtcNow + retention);
        caller.Store.Write(path, entry);
        return value;
    }
}
