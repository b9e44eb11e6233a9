using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Formats how long ago something happened.</summary>
public static class GetTimer
{
    /// <summary>Returns a text such as "2h 3m ago". The date must be in the cloud's time, because the device's clock may differ. Returns an empty text
    /// for a date in the future: if the cloud's clock was ahead, the real date is unknown.</summary>
    public static string ConvertTimerFromNow(DateTimeOffset date)
    {
        var span = FirebaseManager.Now - date;
        return span switch
        {
            { TotalHours: < -1 } => "",
            { Days: >= 8 } => $"{span.Days / 7}w {span.Days % 7}d ago",
            { Days: >= 1 } => $"{span.Days}d {span.Hours}h ago",
            { Hours: >= 1 } => $"{span.Hours}h {span.Minutes}m ago",
            { Minutes: >= 1 } => $"{span.Minutes}m {span.Seconds}s ago",
            { Seconds: > 3 } => $"{span.Seconds}s",
            _ => "a few seconds ago",
        };
    }
}
