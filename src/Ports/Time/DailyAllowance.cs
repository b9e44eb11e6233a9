using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>Counts how often the player can still use something today.</summary>
/// <param name="countKey">Key under which the number of uses is stored. <paramref name="lastUseKey"/> is the key for the time of
/// the last use.</param>
public sealed class DailyAllowance(string countKey, string lastUseKey, Func<int> limit)
{
    readonly Stored<int> count = new(countKey, 0, StorageScope.Account);

    public int Used => TimeServerManager.Throttle.IsNewDay(lastUseKey) ? 0 : count.Value;
    public int Left => Math.Max(0, limit() - Used);
    /// <summary>Time until the last second of the day. Valid only after a use today.</summary>
    public TimeSpan UntilNextDay => TimeServerManager.Throttle.GetRestOfDay(lastUseKey);

    public void Use()
    {
        count.Value = Used + 1;
        TimeServerManager.Throttle.RecordNow(lastUseKey);
    }
}
