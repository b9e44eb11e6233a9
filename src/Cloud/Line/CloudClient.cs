using System.Security.Cryptography;

namespace Trillium.Cloud;

/// <summary>The device's end of a line: each request is answered once, live queries are kept, and after a cut all goes on where it was.
/// Everything happens on the thread that <paramref name="post"/> brings it to.</summary>
/// <param name="open">Opens the line, given where to tell what comes back on it.</param>
/// <param name="canBreak">What was sent when the line broke is sent again: then the cloud has to remember what it has done already.</param>
public sealed class CloudClient(Func<Action<Fields>, ILine> open, DeviceKey key, Action<Action> post, bool canBreak) : IDisposable
{
    public const string Cut = "The cloud cannot be reached";

    /// <summary>Whoever hears this has to sign in anew.</summary>
    public const string Gone = "This account is gone";

    /// <summary>Somebody on this device has asked a team for the same a short while ago, perhaps in another account.</summary>
    public const string TooEarly = "It is too early to ask again";

    readonly string name = RandomNumberGenerator.GetHexString(16, lowercase: true);
    readonly SortedDictionary<long, (Fields Message, Action<Answer<object?>> Answer)> waiting = [];
    readonly Dictionary<long, LiveAnswer> listeners = [];
    readonly List<Action<bool>> connecting = [];
    ILine? line;
    string challenge = "";
    long last, greeting;

    /// <summary>Tells what time it is in the cloud, each time that a line is opened.</summary>
    public event Action<DateTimeOffset>? Greeted;

    public CloudUser? User { get; private set; }

    /// <summary>The cloud knows this device, and answers.</summary>
    public bool IsConnected { get; private set; }

    /// <summary>It is known that nobody answers just now.</summary>
    public bool IsCut { get; private set; }

    /// <summary>The cloud answers, but is older than this game, and has to be upgraded first.</summary>
    public bool IsOlder { get; private set; }

    /// <summary>Answers as soon as it is known whether the cloud can be reached.</summary>
    public void Connect(Action<bool> answer)
    {
        if (IsConnected || IsCut)
        {
            var isConnected = IsConnected;
            post(() => answer(isConnected));
            return;
        }
        connecting.Add(answer);
        Open();
    }

    /// <summary>The message must not be changed any more.</summary>
    public void Ask(string what, Fields message, Action<Answer<object?>> answer)
    {
        if (IsCut)
        {
            post(() => answer(Answer<object?>.Failed(Cut)));
            return;
        }
        Open();
        message["do"] = what;
        message["number"] = ++last;
        message["user"] = User?.Id ?? "";
        if (canBreak) message["once"] = $"{name}{last}";
        waiting.Add(last, (message, answer));
        if (IsConnected) line!.Send(message);
    }

    /// <summary>Signs in by whatever the request shows.</summary>
    public void SignIn(string how, Fields message, Action<Answer<CloudUser>> answer) => Ask(how, message, result =>
    {
        if (result.Value is Fields user) User = Wire.ReadUser(user);
        answer(result.Value is Fields ? User! : Answer<CloudUser>.Failed(result.Error ?? Cut));
    });

    public void SignIn(Credential credential, bool isLink, Action<Answer<CloudUser>> answer)
    {
        using var person = DeviceKey.Read(credential.Token);
        if (person is null)
        {
            post(() => answer(Answer<CloudUser>.Failed("The provider does not know this person")));
            return;
        }
        SignIn(isLink ? "link" : "enterByProvider", new()
        {
            ["provider"] = credential.ProviderId,
            ["key"] = person.Public,
            ["signature"] = person.Sign(challenge),
        }, answer);
    }

    public void SignOut()
    {
        User = null;
        if (IsConnected) line!.Send(new() { ["do"] = "signOut" });
    }

    public IDisposable Listen(Query query, Action<IReadOnlyList<Document>> changed)
    {
        Open();
        var listener = new LiveAnswer(++last, query, changed, Stop);
        listeners.Add(listener.Number, listener);
        if (IsConnected) line!.Send(listener.Request());
        return listener;
    }

    public void Dispose() => line?.Dispose();

    void Open() => line ??= open(message =>
    {
        // The line's own thread signs, so that no frame waits for that.
        if (message.Text("challenge") is { Length: > 0 } question) Prove(question);
        else post(() => Receive(message));
    });

    void Prove(string question)
    {
        try
        {
            var signature = key.Sign(question);
            post(() => Greet(question, signature));
        }
        catch (Exception)
        {
            // Some systems cannot make a key, each in its own way, and without one the cloud lets nobody in.
            post(() => GiveUp());
        }
    }

    void Stop(LiveAnswer listener)
    {
        if (listeners.Remove(listener.Number) && IsConnected) line!.Send(new() { ["do"] = "stop", ["listener"] = listener.Number });
    }

    void Receive(Fields message)
    {
        if (message.ContainsKey("answer")) Answer(message);
        else if (message.ContainsKey("cut")) GiveUp(message.Flag("older"));
        else if (message.ContainsKey("listener")) listeners.GetValueOrDefault(message.Whole("listener"))?.Begin(message);
        else
            foreach (var listener in listeners.Values.Where(listener => listener.Live == message.Whole("live"))) post(() => listener.Change(message));
    }

    /// <summary>A new line: says who speaks, and asks again for all that is still open.</summary>
    void Greet(string question, string signature)
    {
        challenge = question;
        IsConnected = false;
        greeting = ++last;
        // Another cloud may count its live queries anew.
        foreach (var listener in listeners.Values) listener.Forget();
        line!.Send(new() { ["do"] = "greet", ["number"] = greeting, ["key"] = key.Public, ["signature"] = signature, ["user"] = User?.Id ?? "" });
    }

    void Answer(Fields message)
    {
        if (message.Whole("answer") == greeting) Begin(message);
        else if (waiting.Remove(message.Whole("answer"), out var request))
            request.Answer(new(message.GetValueOrDefault("value"), message.GetValueOrDefault("error") as string));
    }

    void Begin(Fields greeting)
    {
        if (greeting.ContainsKey("error"))
        {
            GiveUp();
            return;
        }
        (IsConnected, IsCut, IsOlder) = (true, false, false);
        foreach (var (number, (message, answer)) in waiting.ToList())
        {
            // It was meant for somebody who has gone since.
            if (message.Text("user") == (User?.Id ?? "")) line!.Send(message);
            else if (waiting.Remove(number)) post(() => answer(Answer<object?>.Failed(Cut)));
        }
        foreach (var listener in listeners.Values) line!.Send(listener.Request());
        // Earlier versions of the cloud do not tell it.
        if (greeting.Stamp("time") is { } time) Greeted?.Invoke(time.Date);
        Tell(true);
    }

    void GiveUp(bool isOlder = false)
    {
        (IsConnected, IsCut, IsOlder) = (false, true, isOlder);
        foreach (var (_, answer) in waiting.Values) post(() => answer(Answer<object?>.Failed(Cut)));
        waiting.Clear();
        Tell(false);
    }

    void Tell(bool isConnected)
    {
        foreach (var answer in connecting) post(() => answer(isConnected));
        connecting.Clear();
    }
}
