namespace Trillium.Events;

public static class TimeLeftText
{
    /// <summary>Formats the remaining time of an event or offer: "6 Days", "1 Day", "23:04:05" on the last day, then "Finished".</summary>
    public static string Format(TimeSpan left) => left switch
    {
        { Ticks: <= 0 } => "Finished",
        { Days: >= 2 } => $"{left.Days} Days",
        { Days: 1 } => "1 Day",
        _ => left.ToString(@"hh\:mm\:ss"),
    };

    /// <summary>Formats a time of minutes or hours: "04:05", or "1:04:05" from an hour on.</summary>
    public static string FormatCountdown(TimeSpan left) => left.TotalHours < 1 ? $"{left:mm\\:ss}" : $"{(int)left.TotalHours}:{left:mm\\:ss}";
}
