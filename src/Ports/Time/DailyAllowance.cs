using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>Something that can be had a limited number of times a day, by the trusted clock.</summary>
/// <param name="countKey">Where the times are counted, and <paramref name="dayKey"/> the day for which they count.</param>
public sealed class DailyAllowance(string countKey, string dayKey, Func<int> limit)
{
    readonly Stored<int> count = new(countKey, 0, Fate.Account);

    public int Used => TimeServerManager.Throttle.IsNewDay(dayKey) ? 0 : count.Value;
    public int Left => Math.Max(0, limit() - Used);
    public TimeSpan UntilNextDay => TimeServerManager.Throttle.LeftOfDay(dayKey);

    public void Use()
    {
        count.Value = Used + 1;
        TimeServerManager.Throttle.Mark(dayKey);
    }
}
