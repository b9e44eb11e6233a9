using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>What may be done once a day or every few hours, by the trusted clock.</summary>
public static class TimeFromEventHelper
{
    static Throttle Throttle => TimeServerManager.Throttle;

    public static void OnEventExecute(string key) => Throttle.Mark(key);
    public static DateTime GetDateTimeExecuteEvent(string key) => Throttle.Last(key) ?? DateTime.MinValue;
    public static TimeSpan TimeFromEvent(string key) => Throttle.Since(key);
    public static bool MeetConditionToExecuteNextEvent(string key, double waitingHours) => Throttle.IsOver(key, waitingHours);
    public static bool MeetConditionToExecuteNextEvent(string key, Action? onSkip = null) => Throttle.IsNewDay(key, onSkip);
}
