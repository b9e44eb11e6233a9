using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>The date that a player cannot move by setting the device's clock. It is asked for outside; only where nobody can be reached,
/// the device's clock has to do.</summary>
public sealed class TimeServerManager
{
    const float Rest = 30;
    const float LookEvery = 1;
    static readonly TimeSpan drift = TimeSpan.FromMinutes(1);

    readonly Game game = Game.Current;
    readonly ITimeServer[] servers;
    Answer? answer;
    bool isAlone;
    bool wasConnected;

    /// <summary>What was answered, and what the device's two clocks said at that moment.</summary>
    readonly record struct Answer(DateTimeOffset Date, long Timestamp, DateTimeOffset DeviceDate);

    /// <summary>Begins to ask at once, one server after the other.</summary>
    public TimeServerManager(params ITimeServer[] servers)
    {
        this.servers = servers;
        wasConnected = CheckInternetConnection();
        game.Scope.Run(Ask(), "trusted clock");
        game.Scope.Every(LookEvery, Look);
    }

    public static TimeServerManager I => Game.Current.Get(() => new TimeServerManager());

    /// <summary>For what may be done once a day or every few hours.</summary>
    public static Throttle Throttle { get; } = new(() => I.UtcNow, () => I.Initialized);

    /// <summary>The network was lost or came back.</summary>
    public event Action? ConnectivityChanged;

    /// <summary>How far testers have moved the date.</summary>
    public TimeSpan TestOffset { get; set; }

    /// <summary>Testers may want to see what happens by the device's own clock.</summary>
    public bool UsesServers { get; set; } = true;

    /// <summary>Somebody outside has told the time. What a wrong date would destroy has to wait for that: the device's clock may be set to any
    /// day.</summary>
    public bool IsTold => answer is not null || TestOffset != default;

    /// <summary>Somebody has told the time, or nobody is there who could.</summary>
    public bool Initialized => answer is not null || isAlone;

    /// <summary>For what lasts or is stored. It is the device's own time until a better one is known, as is the local one.</summary>
    public DateTime UtcNow =>
        ((UsesServers && answer is { } told ? told.Date + game.Time.GetElapsedTime(told.Timestamp) : game.Time.GetUtcNow()) + TestOffset).UtcDateTime;

    /// <summary>What the player's calendar and clock show.</summary>
    public DateTime CurrentDateTime =>
        DateTime.SpecifyKind(TimeZoneInfo.ConvertTimeFromUtc(UtcNow, game.Time.LocalTimeZone), DateTimeKind.Local);

    /// <summary>The local date and time; null while it is not known yet.</summary>
    public DateTime? Known => Initialized ? CurrentDateTime : null;

    /// <summary>For what must not happen before the time is known: <paramref name="otherwise"/> stands in until then.</summary>
    public DateTime GetCurrentDateTime(DateTime otherwise) => Known ?? otherwise;

    public static bool CheckInternetConnection() => Game.Current.Find<INetwork>()?.IsReachable ?? false;

    /// <summary>Tells whether the time is known, as soon as it is or when this many seconds have passed.</summary>
    public void WaitUntilInitialized(Action<bool> callback, float timeOut)
    {
        var end = game.Clock.Real + timeOut;
        game.Scope.Run(Tell());

        IEnumerator<Wait> Tell()
        {
            yield return Wait.Until(() => Initialized || game.Clock.Real >= end);
            callback(Initialized);
        }
    }

    IEnumerator<Wait> Ask()
    {
        while (true)
        {
            var (isAnswered, date) = (false, default(DateTimeOffset?));
            for (var i = 0; i < servers.Length && date is null && CheckInternetConnection(); i++)
            {
                isAnswered = false;
                servers[i].Ask(told => (isAnswered, date) = (true, told));
                yield return Wait.Until(() => isAnswered);
            }
            if (date is { } known)
            {
                answer = new(known, game.Time.GetTimestamp(), game.Time.GetUtcNow());
                yield return Wait.Until(HasDrifted);
            }
            else
            {
                isAlone = true;
                yield return Wait.RealSeconds(Rest);
            }
        }
    }

    /// <summary>The device's clock was set, or one of the two went wrong: then it is time to ask again.</summary>
    bool HasDrifted() => answer is { } known
        && (game.Time.GetUtcNow() - known.DeviceDate - game.Time.GetElapsedTime(known.Timestamp)).Duration() > drift;

    void Look()
    {
        var isConnected = CheckInternetConnection();
        if (isConnected == wasConnected) return;
        wasConnected = isConnected;
        ConnectivityChanged?.Invoke();
    }
}
