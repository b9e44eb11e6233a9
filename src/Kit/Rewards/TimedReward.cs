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

    public bool IsRunning => Left > TimeSpan.Zero;

    /// <summary>Never more than was given, nor less: what began by a wrong clock goes on by the true time as soon as that is known.</summary>
    public TimeSpan Left
    {
        get
        {
            if (IsGuessed.Value && TimeServerManager.I.IsTold) Settle();
            var (begin, end, now) = (Begin.Value.ToUniversalTime(), End.Value.ToUniversalTime(), Now);
            if (begin <= now) return end > now ? end - now : TimeSpan.Zero;
            if (TimeServerManager.I.IsTold) (Begin.Value, End.Value) = (now, now + (end - begin));
            return end - begin;
        }
    }

    static DateTime Now => TimeServerManager.I.UtcNow;

    Stored<DateTime> Begin => field ??= new(Key + "UnlimitBeginDate", default, Fate.Account);
    Stored<DateTime> End => field ??= new(Key + "UnlimitExpiryDate", default, Fate.Account);

    /// <summary>Nobody had told the time when it was given.</summary>
    Stored<bool> IsGuessed => field ??= new(Key + "UnlimitIsGuessed", false, Fate.Account);

    /// <summary>Adds to the time that is left.</summary>
    public void Extend(TimeSpan span, string reason)
    {
        (Begin.Value, End.Value, IsGuessed.Value) = (Now, Now + Left + span, !TimeServerManager.I.IsTold);
        Bookings.I.Book(new(Key, (int)span.TotalMinutes, reason));
    }

    /// <summary>By the clock by which it was given so much of it is left.</summary>
    void Settle()
    {
        var device = Game.Current.Time.GetUtcNow().UtcDateTime + TimeServerManager.I.TestOffset;
        var (begin, end) = (Begin.Value.ToUniversalTime(), End.Value.ToUniversalTime());
        var left = end - (device < begin ? begin : device < end ? device : end);
        (Begin.Value, End.Value, IsGuessed.Value) = (Now, Now + left, false);
    }
}
