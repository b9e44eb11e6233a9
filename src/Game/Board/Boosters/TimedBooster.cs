using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>A helper that the player has for a time instead of by number.</summary>
public sealed class TimedBooster
{
    public static readonly TimedBooster ExtraTime = new() { Key = "extraTime", Code = "ETime", RequiredLevel = 20, Icon = "icons/clock" };
    public static readonly TimedBooster Thunder = new() { Key = "thunder", Code = "TTime", RequiredLevel = 15, Icon = "icons/thunder" };

    public static IReadOnlyList<TimedBooster> All { get; } = [ExtraTime, Thunder];

    /// <summary>Under which its end is stored.</summary>
    public required string Key { get; init; }
    public required string Code { get; init; }
    public required int RequiredLevel { get; init; }
    public required string Icon { get; init; }

    /// <summary>It as a reward, counted in minutes.</summary>
    public RewardKind Reward => field ??= new()
    {
        Code = Code, Picture = Icon, Amount = minutes => $"{minutes}m", Grant = (minutes, reason) => Extend(TimeSpan.FromMinutes(minutes), reason),
    };

    public bool IsRunning => Ends > GameData.Now;

    /// <summary>The present moment or an earlier one while it is not running.</summary>
    public DateTime Ends => StoredEnd.Value;

    Stored<DateTime> StoredEnd => field ??= new(Key + "UnlimitExpiryDate", default, Fate.Progress);

    /// <summary>Adds to the time that is left.</summary>
    public void Extend(TimeSpan span, string reason)
    {
        StoredEnd.Value = (IsRunning ? Ends : GameData.Now) + span;
        Bookings.I.Book(new(Key, (int)span.TotalMinutes, reason));
    }
}
