namespace Trillium.Events;

/// <summary>What a place is called.</summary>
static class PlaceNames
{
    /// <summary>What follows its number: "st" for 21.</summary>
    public static string Ending(int place) => (place % 100 / 10, place % 10) switch
    {
        (not 1, 1) => "st",
        (not 1, 2) => "nd",
        (not 1, 3) => "rd",
        _ => "th",
    };

    public static string Title(int place) => place switch
    {
        1 => "First Place!",
        2 => "Second Place!",
        3 => "Third Place!",
        _ => $"{place}{Ending(place)} Place",
    };
}
