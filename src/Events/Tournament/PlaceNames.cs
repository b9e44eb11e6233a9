namespace Trillium.Events;

/// <summary>Texts for places in a race or ranking.</summary>
public static class PlaceNames
{
    /// <summary>Returns the ordinal suffix: "st" for 21.</summary>
    public static string GetOrdinalSuffix(int place) => (place % 100 / 10, place % 10) switch
    {
        (not 1, 1) => "st",
        (not 1, 2) => "nd",
        (not 1, 3) => "rd",
        _ => "th",
    };

    public static string GetTitle(int place) => place switch
    {
        1 => "First Place!",
        2 => "Second Place!",
        3 => "Third Place!",
        _ => $"{place}{GetOrdinalSuffix(place)} Place",
    };
}
