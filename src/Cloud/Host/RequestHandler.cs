using System.Data.Common;

namespace Trillium.Cloud;

/// <summary>Executes requests, with the rights of the user who sent them.</summary>
/// <param name="sessions">The sessions of all open connections.</param>
sealed class RequestHandler(CloudSettings settings, HashSet<Session> sessions, LiveQueries liveQueries, RejectionLog rejectionLog, Action<string> log)
{
    public static Fields CreateChallengeMessage(Session session) => new() { ["challenge"] = session.Challenge };

    /// <summary>Returns the answer; null if there is none. Throws only if the database fails.</summary>
    public Fields? Handle(Store store, Request request)
    {
        var answer = TryHandle(store, request);
        if (answer?.GetValueOrDefault("error") is string reason) rejectionLog.CountRejection(request.Session.NetworkAddress, request.Session.UserId, reason);
        return answer;
    }

    /// <summary>Returns the answer, or an error message for the client if the request fails.</summary>
    Fields? TryHandle(Store store, Request request)
    {
        try
        {
            return Dispatch(store, request);
        }
        catch (RequestRejectedException rejection)
        {
            return CreateError(request.Message!, rejection.Message);
        }
        // Do not catch database errors: the host decides whether to try again.
        catch (Exception error) when (error is not DbException && store.IsConnected)
        {
            log($"Unexpected error in request \"{request.Message?.GetString("do")}\": {error}");
            return request.Message is { } message ? CreateError(message, "The cloud cannot do this") : null;
        }
    }

    Fields? Dispatch(Store store, Request request)
    {
        var session = request.Session;
        if (request.Message is not { } message)
        {
            liveQueries.RemoveSession(session);
            sessions.Remove(session);
            return null;
        }
        var action = message.GetString("do");
        // Ignore a request that was sent before the client noticed the reconnect. The client repeats it after authenticating.
        if (session.DeviceKey.Length == 0 && action is not ("" or "greet")) return null;
        switch (action)
        {
            // Sent by the host itself when a client connects.
            case "":
                sessions.Add(session);
                return CreateChallengeMessage(session);
            case "greet": return Authenticate(store, session, message);
            case "signOut":
                session.UserId = "";
                liveQueries.RefreshSubscriptions(session);
                return null;
            case "listen":
                liveQueries.Subscribe(session, message.GetLong("listener"), DocumentOperations.SerializeQuery(message));
                return null;
            case "stop":
                liveQueries.Unsubscribe(session, message.GetLong("listener"));
                return null;
            case var operationName:
                var isCall = operationName == "call";
                var operation = isCall ? Functions.All.GetValueOrDefault(message.GetString("name")) : Operation.All.GetValueOrDefault(operationName);
                if (operation is null) return CreateError(message, "The cloud does not know how to do this");
                return Execute(store, request, message, operation, isCall ? message.GetFields("arguments") ?? [] : message);
        }
    }

    Fields Execute(Store store, Request request, Fields message, Operation operation, Fields arguments)
    {
        var session = request.Session;
        var caller = session.CreateCaller(request.UserId ??= session.UserId, store, settings);
        // A client that names its user was signed in before a reconnect, but its account has been deleted or no longer knows the device.
        if (caller.Id.Length == 0 && !operation.AllowsSignedOut && !operation.SignsIn)
            throw new RequestRejectedException(message.GetString("user").Length > 0 ? CloudClient.AccountGone : "Sign in first");
        if (operation.Writes) store.Begin();
        if (!operation.AllowsSignedOut && !operation.SignsIn && !Accounts.IsKnownDevice(store, caller.Id, caller.DeviceKey))
            throw new RequestRejectedException(CloudClient.AccountGone);
        var value = store.RunInSavepoint(() =>
        {
            if (!operation.Writes) return operation.Execute(caller, arguments);
            var idempotencyKey = operation.CreatesToken ? "" : message.GetString("once");
            var result = IdempotentRequests.Execute(caller, idempotencyKey, operation, arguments);
            if (caller.Id.Length > 0) PlayerActivity.Record(caller);
            return result;
        });
        if (operation.SignsIn && value is Fields user)
        {
            session.UserId = user.GetString("id");
            liveQueries.RefreshSubscriptions(session);
        }
        return new() { ["answer"] = message.GetLong("number"), ["value"] = value };
    }

    public static Fields CreateError(Fields message, string reason) => new() { ["answer"] = message.GetLong("number"), ["error"] = reason };

    /// <summary>Verifies the client's key, and restores its user after a reconnect.</summary>
    Fields Authenticate(Store store, Session session, Fields message)
    {
        var key = message.GetString("key");
        if (!DeviceKey.Verify(key, session.Challenge, message.GetString("signature"))) return CreateError(message, "This device is not who it says");
        session.DeviceKey = key;
        session.UserId = message.GetString("user") is { Length: > 0 } userId && Accounts.IsKnownDevice(store, userId, key) ? userId : "";
        liveQueries.RefreshSubscriptions(session);
        return new()
        {
            ["answer"] = message.GetLong("number"), ["value"] = session.UserId, ["time"] = Timestamp.From(store.UtcNow),
            ["cloud"] = Housekeeping.GetId(store),
        };
    }
}
