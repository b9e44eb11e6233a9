using System.Data.Common;

namespace Trillium.Cloud;

/// <summary>Finds out who asks and what for, and has it done.</summary>
/// <param name="sessions">Those whose line is open.</param>
sealed class Reception(CloudSettings settings, HashSet<Session> sessions, LiveQueries live, Refusals refusals, Action<string> log)
{
    public static Fields Challenge(Session session) => new() { ["challenge"] = session.Challenge };

    /// <summary>Null where nothing is to be said. Whatever a request throws ends this request alone.</summary>
    public Fields? Answer(Store store, Request request)
    {
        var answer = Try(store, request);
        if (answer?.GetValueOrDefault("error") is string reason) refusals.Add(request.Session.Address, request.Session.UserId, reason);
        return answer;
    }

    Fields? Try(Store store, Request request)
    {
        try
        {
            return Do(store, request);
        }
        catch (Refusal refusal)
        {
            return Failure(request.Message!, refusal.Message);
        }
        // What comes of a lost database is no fault of the request.
        catch (Exception error) when (error is not DbException && store.IsConnected)
        {
            log($"The cloud failed at \"{request.Message?.Text("do")}\": {error}");
            return request.Message is { } message ? Failure(message, "The cloud cannot do this") : null;
        }
    }

    Fields? Do(Store store, Request request)
    {
        var session = request.Session;
        if (request.Message is not { } message)
        {
            live.Leave(session);
            sessions.Remove(session);
            return null;
        }
        var what = message.Text("do");
        // Sent before the device knew that this is a new line: it will say so again once it has greeted.
        if (session.DeviceKey.Length == 0 && what is not ("" or "greet")) return null;
        switch (what)
        {
            case "":
                sessions.Add(session);
                return Challenge(session);
            case "greet": return Greet(store, session, message);
            case "signOut":
                session.UserId = "";
                live.Renew(session);
                return null;
            case "listen":
                live.Listen(session, message.Whole("listener"), DocumentOperations.QuestionIn(message));
                return null;
            case "stop":
                live.Stop(session, message.Whole("listener"));
                return null;
            case var name:
                var isCall = name == "call";
                var operation = isCall ? Functions.All.GetValueOrDefault(message.Text("name")) : Operation.All.GetValueOrDefault(name);
                if (operation is null) return Failure(message, "The cloud does not know how to do this");
                return Do(store, request, message, operation, isCall ? message.Map("arguments") ?? [] : message);
        }
    }

    Fields Do(Store store, Request request, Fields message, Operation operation, Fields arguments)
    {
        var session = request.Session;
        var caller = session.As(request.UserId ??= session.UserId, store, settings);
        if (caller.Id.Length == 0 && !operation.IsForAll && !operation.SignsIn) throw new Refusal("Sign in first");
        if (operation.Writes) store.Begin();
        if (!operation.IsForAll && !operation.SignsIn && !Accounts.MayReturn(store, caller.Id, caller.DeviceKey))
            throw new Refusal(CloudClient.Gone);
        var value = store.Attempt(() => operation.Writes ? Repeats.Answer(caller, message.Text("once"), () => operation.Answer(caller, arguments))
            : operation.Answer(caller, arguments));
        if (operation.SignsIn && value is Fields user)
        {
            session.UserId = user.Text("id");
            live.Renew(session);
        }
        return new() { ["answer"] = message.Whole("number"), ["value"] = value };
    }

    public static Fields Failure(Fields message, string reason) => new() { ["answer"] = message.Whole("number"), ["error"] = reason };

    /// <summary>The device proves its key, and goes on as who it was before the line was cut.</summary>
    static Fields Greet(Store store, Session session, Fields message)
    {
        var key = message.Text("key");
        if (!DeviceKey.IsSigned(key, session.Challenge, message.Text("signature"))) return Failure(message, "This device is not who it says");
        session.DeviceKey = key;
        session.UserId = message.Text("user") is { Length: > 0 } user && Accounts.MayReturn(store, user, key) ? user : "";
        return new() { ["answer"] = message.Whole("number"), ["value"] = session.UserId, ["time"] = Stamp.Of(store.Date) };
    }
}
