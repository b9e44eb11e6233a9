using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Kit;

/// <summary>Something that the player has for a time instead of by number.</summary>
public class TimedReward
{
    /// <summary>Under which its end is stored.</summary>
    public required string Key { get; init; }
    public required string Code { get; init; }
    public required string Icon { get; init; }

    /// <summary>It as a reward, counted in minutes.</summary>
    public RewardKind Reward => field ??= new()
    {
        Code = Code, Picture = Icon, Amount = Write, Grant = (minutes, reason) => Extend(TimeSpan.FromMinutes(minutes), reason),
    };

    /// <summary>As "45m", "1h30m" or "1d".</summary>
    public static string Write(int minutes)
    {
        (int Count, string Unit)[] parts = [(minutes / 1440, "d"), (minutes / 60 % 24, "h"), (minutes % 60, "m")];
        return string.Concat(parts.Where(part => part.Count > 0).Select(part => $"{part.Count}{part.Unit}"));
    }

    public bool IsRunning => Ends > Now;

    /// <summary>The present moment or an earlier one while it is not running.</summary>
    public DateTime Ends => StoredEnd.Value;

    public TimeSpan Left => IsRunning ? Ends - Now : TimeSpan.Zero;

    static DateTime Now => TimeServerManager.I.CurrentDateTime;

    Stored<DateTime> StoredEnd => field ??= new(Key + "UnlimitExpiryDate", default, Fate.Progress);

    /// <summary>Adds to the time that is left.</summary>
    public void Extend(TimeSpan span, string reason)
    {
        StoredEnd.Value = (IsRunning ? Ends : Now) + span;
        Bookings.I.Book(new(Key, (int)span.TotalMinutes, reason));
    }
}
