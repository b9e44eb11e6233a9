using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SpecialWeek;

/// <summary>The pictures of a feast. Several feasts share some of them.</summary>
/// <param name="Name">Name of the pictures that only this feast has, such as its map.</param>
public sealed record SpecialWeekArt(string Name)
{
    /// <summary>Files of a downloaded feast, which replace the pictures with these names.</summary>
    public IReadOnlyDictionary<string, string> Replacements { get; init; } = new Dictionary<string, string>();

    /// <summary>Name of the feast whose chests it shows.</summary>
    public string Chests { get => field ?? Name; init; }
    /// <summary>Name of the feast whose plates are used for the numbers of days that have not begun.</summary>
    public string Plate { get => field ?? Chests; init; }

    /// <summary>States for which it has its own chests nevertheless.</summary>
    public string[] OwnChests { get; init; } = [];

    /// <summary>Marks of the three games of a day: the common prefix of their picture names, and a suffix for each won game.</summary>
    public required string Mark { get; init; }
    public required string[] Marks { get; init; }

    /// <summary>Names of the lights or flowers along the road, in five colours, and of the one that is shown before a day has begun.</summary>
    public required string[] Road { get; init; }
    public required string RoadOff { get; init; }

    /// <summary>Text colours of the title and of days that have not begun.</summary>
    public required Color Title { get; init; }
    public required Color Ink { get; init; }

    /// <summary>Decoration of the large buttons; null for none.</summary>
    public Box? Trim => Chests == "winter" ? new Image("holiday/snow") { Anchor = Anchor.Center, Y = -86 } : null;

    /// <summary>Creates additional animations for the map. The argument tells whether the last day has begun.</summary>
    public Func<bool, Box>? CreateAnimations { get; init; }

    /// <summary>Pictures of the particles in the air.</summary>
    public string[] AirParticles => Chests switch
    {
        "winter" => ["effects/snow", "effects/snow", "effects/snowflake"],
        "autumn" => ["effects/leaf-autumn"],
        _ => ["effects/petal", "effects/petal-rose"],
    };

    public string Map => FindPicture("map");

    /// <summary>Foreground at the lower edge of the map.</summary>
    public string Bank => FindPicture("bank");

    public string Rabbit { get => Replacements.GetValueOrDefault("rabbit") ?? field ?? "race/start/rabbit"; init; }

    /// <summary>Ground below a chest on the map, and below one that opens.</summary>
    public string Mound => FindPicture("mound");
    public string Hill => FindPicture("hill");

    public string Ribbon { get => Replacements.GetValueOrDefault("ribbon") ?? field ?? $"holiday/ribbon-{Name}"; init; }
    public string LockedPlate => $"holiday/plate-{Plate}-locked";

    /// <summary>Covers the blurred map while a chest opens. It includes the string on which the marks of the day's games hang.</summary>
    public string Sky => FindPicture("sky");

    /// <summary>The large pictures of the map.</summary>
    public IEnumerable<Picture> Scenery => new[] { Map, Bank, Ribbon }.Select(Picture.Find);

    /// <param name="state">"full" when it has just opened, "open", "locked" or "last"; empty if it can be won now.</param>
    public string GetChestPicture(string state = "") =>
        $"holiday/chest-{(OwnChests.Contains(state) ? Name : Chests)}{(state.Length > 0 ? "-" : "")}{state}";

    /// <summary>Returns the mark of a won game.</summary>
    public string GetMark(int game) => Replacements.GetValueOrDefault($"mark-{game + 1}") ?? $"holiday/{Mark}-{Marks[game]}";

    /// <summary>Returns the mark of a game that is won, the next one, or still locked.</summary>
    public string GetMark(int game, int won, bool isCurrent)
    {
        if (game < won) return GetMark(game);
        var state = game == won && isCurrent ? "next" : "off";
        return Replacements.GetValueOrDefault($"mark-{state}") ?? $"holiday/{Mark}-{state}";
    }

    public TextStyle TitleStyle(float size) => Look.Title(Look.Petal, size) with { Stroke = Title, Shadow = Title };

    string FindPicture(string picture) => Replacements.GetValueOrDefault(picture) ?? $"holiday/{picture}-{Name}";
}
