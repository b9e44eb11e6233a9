using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>What may be done once a day or every so many hours, by the trusted clock.</summary>
public static class TimeFromEventHelper
{
    static readonly Throttle throttle = new(() => TimeServerManager.I.CurrentDateTime, () => TimeServerManager.I.Initialized);

    public static void OnEventExecute(string key) => throttle.Mark(key);
    public static DateTime GetDateTimeExecuteEvent(string key) => throttle.Last(key) ?? DateTime.MinValue;
    public static TimeSpan TimeFromEvent(string key) => throttle.Since(key);
    public static TimeSpan TimeToNewDay(string key) => throttle.LeftOfDay(key);
    public static bool MeetConditionToExecuteNextEvent(string key, double waitingHours) => throttle.IsOver(key, waitingHours);
    public static bool MeetConditionToExecuteNextEvent(string key, Action? onSkip = null) => throttle.IsNewDay(key, onSkip);
}
