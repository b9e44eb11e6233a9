namespace Trillium.Cloud;

/// <summary>Returns the saved answer if a client repeats a request after a reconnect, instead of executing the request again.</summary>
static class IdempotentRequests
{
    static readonly TimeSpan retention = TimeSpan.FromHours(1);

    /// <param name="idempotencyKey">Chosen by the client, and the same when it repeats the request. Empty if the client never repeats
    /// requests.</param>
    public static object? Execute(Caller caller, string idempotencyKey, Operation operation, Fields arguments)
    {
        if (idempotencyKey.Length == 0) return operation.Execute(caller, arguments);
        var path = new DocumentPath(Collections.SavedAnswer, DeviceKey.Hash(caller.DeviceKey + idempotencyKey));
        if (caller.Store.Read(path) is { Exists: true } savedAnswer)
            return savedAnswer.Fields.GetString("document") is { Length: > 0 } documentPath ? WireFormat.Write(DocumentOperations.GetView(caller,
                caller.Store.Read(DocumentPath.Parse(documentPath))))
                : savedAnswer.Fields.GetValueOrDefault("value");
        var value = operation.Execute(caller, arguments);
        // Save only the path of a user document, which can be large: a repeated request then gets the current content. Only its owner can write it.
        var isUser = WireFormat.TryGetDocumentPath(value, out var valuePath) && DocumentPath.Parse(valuePath).Collection == Collections.User;
        var entry = isUser ? new Fields { ["document"] = valuePath } : new() { ["value"] = value };
        // The answer to a sign-in contains the name of the account that the caller has entered.
        entry["account"] = operation.SignsIn && value is Fields user ? user.GetString("id") : caller.Id;
        entry["ttl"] = Timestamp.From(caller.Store.UtcNow + retention);
        caller.Store.Write(path, entry);
        return value;
    }
}
