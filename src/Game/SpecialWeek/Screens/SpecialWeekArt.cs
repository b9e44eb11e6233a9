using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SpecialWeek;

/// <summary>The pictures of a feast. Those that are alike at several feasts are drawn once.</summary>
/// <param name="Name">That of its map, and of all that it has for itself.</param>
public sealed record SpecialWeekArt(string Name)
{
    /// <summary>Pictures that came with the week itself, by what they show: they take the place of the feast's.</summary>
    public IReadOnlyDictionary<string, string> Own { get; init; } = new Dictionary<string, string>();

    /// <summary>By whose chests it borrows.</summary>
    public string Chests { get => field ?? Name; init; }
    public string Plate { get => field ?? Chests; init; }

    /// <summary>The states in which it has chests of its own all the same.</summary>
    public string[] OwnChests { get; init; } = [];

    /// <summary>The marks of the three games of a day; "off" and "next" are drawn alike.</summary>
    public required string Mark { get; init; }
    public required string[] Marks { get; init; }

    /// <summary>What burns or blooms along the road, in its five colours, and the same before its day has come.</summary>
    public required string[] Road { get; init; }
    public required string RoadOff { get; init; }

    /// <summary>The lettering of its ribbon and of all that is still to come.</summary>
    public required Color Title { get; init; }
    public required Color Ink { get; init; }

    /// <summary>Lies on the large buttons, if anything does.</summary>
    public Box? Trim => Chests == "winter" ? new Image("holiday/snow") { Anchor = Anchor.Center, Y = -86 } : null;

    /// <summary>What else moves over its map, if anything does. It is told whether the last day has come.</summary>
    public Func<bool, Box>? Life { get; init; }

    /// <summary>What sails through the air.</summary>
    public string[] Air => Chests switch
    {
        "winter" => ["effects/snow", "effects/snow", "effects/snowflake"],
        "autumn" => ["effects/leaf-autumn"],
        _ => ["effects/petal", "effects/petal-rose"],
    };

    public string Map => Find("map");
    public string Bank => Find("bank");
    public string Rabbit { get => Own.GetValueOrDefault("rabbit") ?? field ?? "race/start/rabbit"; init; }
    public string Mound => Find("mound");
    public string Hill => Find("hill");
    public string Ribbon { get => Own.GetValueOrDefault("ribbon") ?? field ?? $"holiday/ribbon-{Name}"; init; }
    public string LockedPlate => $"holiday/plate-{Plate}-locked";

    /// <summary>Lies over the blurred map while a chest opens, with the string on which the marks of its games hang.</summary>
    public string Sky => Find("sky");

    /// <summary>The large pictures of the map.</summary>
    public IEnumerable<Picture> Scenery => new[] { Map, Bank, Ribbon }.Select(Picture.Find);

    /// <param name="state">"full" for one that has just sprung open, "open", "locked", "last", or nothing for one that waits.</param>
    public string Chest(string state = "") => $"holiday/chest-{(OwnChests.Contains(state) ? Name : Chests)}{(state.Length > 0 ? "-" : "")}{state}";

    /// <summary>The mark of a game of the day that is won.</summary>
    public string MarkOf(int game) => Own.GetValueOrDefault($"mark-{game + 1}") ?? $"holiday/{Mark}-{Marks[game]}";

    /// <summary>The same for any: won, the next one, or still to come.</summary>
    public string MarkOf(int game, int won, bool isPresent)
    {
        if (game < won) return MarkOf(game);
        var state = game == won && isPresent ? "next" : "off";
        return Own.GetValueOrDefault($"mark-{state}") ?? $"holiday/{Mark}-{state}";
    }

    public TextStyle TitleStyle(float size) => Look.Title(Look.Petal, size) with { Stroke = Title, Shadow = Title };

    string Find(string thing) => Own.GetValueOrDefault(thing) ?? $"holiday/{thing}-{Name}";
}
