using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>Provides a time that players cannot change by setting the device's clock, once a time server has answered.</summary>
public sealed class TimeServerManager
{
    const float RetryDelaySeconds = 30;
    const float NetworkCheckSeconds = 1;
    static readonly TimeSpan maxDrift = TimeSpan.FromMinutes(1);

    readonly Game game = Game.Current;
    readonly ITimeServer[] servers;
    ServerTime? serverTime;
    bool hasFailed;
    bool wasConnected;

    /// <summary>A server's time, with the device's timestamp and date at the same moment.</summary>
    readonly record struct ServerTime(DateTimeOffset Date, long Timestamp, DateTimeOffset DeviceDate);

    /// <summary>Starts to query the servers one after the other, until one answers.</summary>
    public TimeServerManager(params ITimeServer[] servers)
    {
        this.servers = servers;
        wasConnected = CheckInternetConnection();
        game.Scope.Run(UpdateServerTime(), "trusted clock");
        game.Scope.Every(NetworkCheckSeconds, CheckNetwork);
    }

    public static TimeServerManager I => Game.Current.Get(() => new TimeServerManager());

    /// <summary>Limits actions to once a day or every few hours.</summary>
    public static Throttle Throttle { get; } = new(() => I.UtcNow, () => I.Initialized);

    /// <summary>Raised when the network is lost or available again.</summary>
    public event Action? ConnectivityChanged;

    /// <summary>Offset that testers have added to the time.</summary>
    public TimeSpan TestOffset { get; set; }

    /// <summary>False if testers want to use the device's clock.</summary>
    public bool UsesServerTime { get; set; } = true;

    /// <summary>Whether a server has confirmed the time, or a tester has changed it. Check this before doing anything that cannot be undone if the
    /// date is wrong.</summary>
    public bool IsTrusted => serverTime is not null || TestOffset != default;

    /// <summary>Whether the time is known: a server has confirmed it, or none could be reached and the device's clock is used instead.</summary>
    public bool Initialized => serverTime is not null || hasFailed;

    /// <summary>Current time in UTC, for durations and stored times. It is the device's time until a server has answered.</summary>
    public DateTime UtcNow =>
        ((UsesServerTime && serverTime is { } known ? known.Date + game.Time.GetElapsedTime(known.Timestamp) : game.Time.GetUtcNow())
            + TestOffset).UtcDateTime;

    /// <summary>The local date and time, for display and calendar days.</summary>
    public DateTime CurrentDateTime => DateTime.SpecifyKind(TimeZoneInfo.ConvertTimeFromUtc(UtcNow, game.Time.LocalTimeZone), DateTimeKind.Local);

    /// <summary>The local date and time; null until <see cref="Initialized"/>.</summary>
    public DateTime? KnownDateTime => Initialized ? CurrentDateTime : null;

    /// <summary>Returns the time until a local date. The difference of two local dates would be wrong if the clocks change between them.</summary>
    public TimeSpan GetTimeUntil(DateTime localDate) =>
        localDate - UtcNow - game.Time.LocalTimeZone.GetUtcOffset(DateTime.SpecifyKind(localDate, DateTimeKind.Unspecified));

    /// <summary>Returns <paramref name="fallback"/> until the time is known.</summary>
    public DateTime GetCurrentDateTime(DateTime fallback) => KnownDateTime ?? fallback;

    /// <summary>Returns whether any network is available. Sends no request.</summary>
    public static bool CheckInternetConnection() => Game.Current.Find<INetwork>()?.IsReachable ?? false;

    /// <summary>Calls back when the time is known, or after <paramref name="timeoutSeconds"/> seconds, with whether it is known.</summary>
    public void WaitUntilInitialized(Action<bool> callback, float timeoutSeconds)
    {
        var end = game.Clock.Real + timeoutSeconds;
        game.Scope.Run(NotifyWhenKnown());

        IEnumerator<Wait> NotifyWhenKnown()
        {
            yield return Wait.Until(() => Initialized || game.Clock.Real >= end);
            callback(Initialized);
        }
    }

    IEnumerator<Wait> UpdateServerTime()
    {
        while (true)
        {
            var (isAnswered, date) = (false, default(DateTimeOffset?));
            for (var i = 0; i < servers.Length && date is null && CheckInternetConnection(); i++)
            {
                isAnswered = false;
                servers[i].RequestTime(received => (isAnswered, date) = (true, received));
                yield return Wait.Until(() => isAnswered);
            }
            if (date is { } known)
            {
                serverTime = new(known, game.Time.GetTimestamp(), game.Time.GetUtcNow());
                yield return Wait.Until(HasDrifted);
            }
            else
            {
                hasFailed = true;
                yield return Wait.RealSeconds(RetryDelaySeconds);
            }
        }
    }

    /// <summary>Whether the device's clock was changed, or has drifted, since the server's answer.</summary>
    bool HasDrifted() => serverTime is { } known
        && (game.Time.GetUtcNow() - known.DeviceDate - game.Time.GetElapsedTime(known.Timestamp)).Duration() > maxDrift;

    void CheckNetwork()
    {
        var isConnected = CheckInternetConnection();
        if (isConnected == wasConnected) return;
        wasConnected = isConnected;
        ConnectivityChanged?.Invoke();
    }
}
