using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Kit;

/// <summary>Something that the player has for a limited time, such as a day without ads.</summary>
public class TimedReward
{
    /// <summary>Prefix of the keys under which its times are stored.</summary>
    public required string Key { get; init; }
    /// <summary>Short name in settings and saved data.</summary>
    public required string Code { get; init; }
    public required string Icon { get; init; }

    /// <summary>Returns the icon for the current season, or null for the usual one.</summary>
    public Func<string?>? GetSeasonalIcon { private get; init; }

    /// <summary>Whether granted time waits for <see cref="Start"/>, so that it does not pass before the player can use it.</summary>
    public bool IsStartedLater { get; init; }

    /// <summary>The kind of reward that extends the remaining time. Its quantity is in minutes.</summary>
    public RewardKind Reward => field ??= new()
    {
        Code = Code, Picture = Icon, GetSeasonalPicture = GetSeasonalIcon, FormatAmount = FormatMinutes,
        Grant = (minutes, reason) => Extend(TimeSpan.FromMinutes(minutes), reason),
    };

    /// <summary>Formats a time, such as "45m", "1h30m" or "1d".</summary>
    public static string FormatMinutes(int minutes)
    {
        (int Count, string Unit)[] parts = [(minutes / 1440, "d"), (minutes / 60 % 24, "h"), (minutes % 60, "m")];
        return string.Concat(parts.Where(part => part.Count > 0).Select(part => $"{part.Count}{part.Unit}"));
    }

    public bool IsRunning => RunningTime > TimeSpan.Zero;

    /// <summary>Remaining time, including that which has not started.</summary>
    public TimeSpan Left => RunningTime + TimeSpan.FromMinutes(WaitingMinutes.Value);

    /// <summary>Remaining time that passes, corrected once the trusted time is known.</summary>
    TimeSpan RunningTime
    {
        get
        {
            if (IsTimeUntrusted && TimeServerManager.I.IsTrusted) AdjustToTrustedTime();
            var (begin, end, now) = (Begin.Value.ToUniversalTime(), End.Value.ToUniversalTime(), Now);
            if (begin <= now) return end > now ? end - now : TimeSpan.Zero;
            if (TimeServerManager.I.IsTrusted) (Begin.Value, End.Value) = (now, now + (end - begin));
            return end - begin;
        }
    }

    static DateTime Now => TimeServerManager.I.UtcNow;

    /// <summary>When the time was last extended or corrected.</summary>
    Stored<DateTime> Begin => field ??= new(Key + "UnlimitBeginDate", default, StorageScope.Account);
    Stored<DateTime> End => field ??= new(Key + "UnlimitExpiryDate", default, StorageScope.Account);

    /// <summary>The value of <see cref="Begin"/> if it was read from this device's clock, which may be wrong. Not shared: other devices cannot
    /// correct it.</summary>
    Stored<DateTime> UntrustedBegin => field ??= new(Key + "UnlimitDeviceBegin", default, StorageScope.LocalProgress);

    bool IsTimeUntrusted => UntrustedBegin.Value != default && UntrustedBegin.Value == Begin.Value;

    /// <summary>Granted time that has not started, if <see cref="IsStartedLater"/>.</summary>
    Stored<int> WaitingMinutes => field ??= new(Key + "UnlimitWaiting", 0, StorageScope.Count);

    /// <summary>Adds to the remaining time.</summary>
    public void Extend(TimeSpan span, string reason)
    {
        if (IsStartedLater) WaitingMinutes.Value += (int)span.TotalMinutes;
        else Run(span);
        StockChanges.I.Report(new(Key, (int)span.TotalMinutes, reason));
    }

    /// <summary>Starts the time that was granted since the last call.</summary>
    public void Start()
    {
        if (WaitingMinutes.Value == 0) return;
        Run(TimeSpan.FromMinutes(WaitingMinutes.Value));
        WaitingMinutes.Value = 0;
    }

    void Run(TimeSpan span)
    {
        (Begin.Value, End.Value) = (Now, Now + RunningTime + span);
        UntrustedBegin.Value = TimeServerManager.I.IsTrusted ? default : Begin.Value;
    }

    /// <summary>Converts the remaining time from the device's clock, by which it was granted, to the trusted time.</summary>
    void AdjustToTrustedTime()
    {
        var deviceTime = Game.Current.Time.GetUtcNow().UtcDateTime + TimeServerManager.I.TestOffset;
        var (begin, end) = (Begin.Value.ToUniversalTime(), End.Value.ToUniversalTime());
        var remaining = end - (deviceTime < begin ? begin : deviceTime < end ? deviceTime : end);
        (Begin.Value, End.Value) = (Now, Now + remaining);
    }
}
