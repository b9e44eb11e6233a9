using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>Counts how often the player can still use something today.</summary>
/// <param name="countKey">Key under which the number of uses is stored. <paramref name="dayKey"/> is the key for the day of these uses.</param>
public sealed class DailyAllowance(string countKey, string dayKey, Func<int> limit)
{
    readonly Stored<int> count = new(countKey, 0, StorageScope.Account, follows: dayKey);

    public int Used => TimeServerManager.Throttle.IsNewDay(dayKey) ? 0 : count.Value;
    public int Left => Math.Max(0, limit() - Used);
    /// <summary>Time until the last second of the day. Valid only after a use today.</summary>
    public TimeSpan UntilNextDay => TimeServerManager.Throttle.GetRestOfDay(dayKey);

    public void Use()
    {
        count.Value = Used + 1;
        TimeServerManager.Throttle.RecordToday(dayKey);
    }
}
