using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SpecialWeek;

/// <summary>The pictures of a feast such as Christmas. Several feasts share some of them.</summary>
/// <param name="Name">Part of the names of the pictures that only this feast has, such as its map.</param>
public sealed record SpecialWeekArt(string Name)
{
    /// <summary>Picture files of a downloaded feast, by the names of the pictures that they replace.</summary>
    public IReadOnlyDictionary<string, string> Replacements { get; init; } = new Dictionary<string, string>();

    /// <summary><see cref="Name"/> of the art from which the chests, particles and button decoration are taken; its own by default.</summary>
    public string SharedArt { get => field ?? Name; init; }
    /// <summary><see cref="Name"/> of the art from which the plates for the numbers of locked days are taken; <see cref="SharedArt"/> by
    /// default.</summary>
    public string PlateArt { get => field ?? SharedArt; init; }

    /// <summary>States of a chest, see <see cref="GetChestPicture"/>, for which the feast has pictures of its own.</summary>
    public string[] OwnChestStates { get; init; } = [];

    /// <summary>Beginning of the picture names of the marks that show which games of a day are won.</summary>
    public required string MarkPrefix { get; init; }
    /// <summary>Endings of the picture names of the marks for won games, one for each game of a day.</summary>
    public required string[] MarkSuffixes { get; init; }

    /// <summary>Endings of the picture names of the decorations along the road, such as lights, flowers or leaves.</summary>
    public required string[] RoadSuffixes { get; init; }
    /// <summary>Replaces the pictures in <see cref="RoadSuffixes"/> where the road is not lit yet.</summary>
    public required string UnlitRoadSuffix { get; init; }

    /// <summary>Colour of the outline and the shadow of titles.</summary>
    public required Color Title { get; init; }
    /// <summary>Colour of plain text on the map.</summary>
    public required Color Ink { get; init; }

    /// <summary>Decoration of the large buttons; null for none.</summary>
    public Box? ButtonDecoration => SharedArt == "winter" ? new Image("holiday/snow") { Anchor = Anchor.Center, Y = -86 } : null;

    /// <summary>Creates additional animations for the map; null for none. The argument is the current date.</summary>
    public Func<DateTime, Box>? CreateAnimations { get; init; }

    /// <summary>Pictures of the particles that fall on the map, such as snow.</summary>
    public string[] AirParticles => SharedArt switch
    {
        "winter" => ["effects/snow", "effects/snow", "effects/snowflake"],
        "autumn" => ["effects/leaf-autumn"],
        _ => ["effects/petal", "effects/petal-rose"],
    };

    public string Map => FindPicture("map");

    /// <summary>Foreground at the lower edge of the screen.</summary>
    public string Foreground => FindPicture("bank");

    public string Rabbit { get => Replacements.GetValueOrDefault("rabbit") ?? field ?? "race/start/rabbit"; init; }

    /// <summary>Ground below a small chest, as on the map.</summary>
    public string Mound => FindPicture("mound");
    /// <summary>Ground below the large chest in the popup in which it opens.</summary>
    public string Hill => FindPicture("hill");

    public string Ribbon { get => Replacements.GetValueOrDefault("ribbon") ?? field ?? $"holiday/ribbon-{Name}"; init; }
    public string LockedPlate => $"holiday/plate-{PlateArt}-locked";

    /// <summary>Background while a chest opens, in front of the blurred map.</summary>
    public string Sky => FindPicture("sky");

    /// <summary>The large pictures of the map, which are loaded in advance.</summary>
    public IEnumerable<Picture> MapPictures => new[] { Map, Foreground, Ribbon }.Select(Picture.Find);

    /// <param name="state">State of the chest: "locked" before its day begins ("last" for the last chest), "" once the day has begun, "full" when the
    /// chest opens, and "open" afterwards.</param>
    public string GetChestPicture(string state = "") =>
        $"holiday/chest-{(OwnChestStates.Contains(state) ? Name : SharedArt)}{(state.Length > 0 ? "-" : "")}{state}";

    /// <summary>Returns the picture name of the mark for a won game, counted from 0.</summary>
    public string GetMarkPicture(int game) => Replacements.GetValueOrDefault($"mark-{game + 1}") ?? $"holiday/{MarkPrefix}-{MarkSuffixes[game]}";

    /// <summary>Returns the picture name of the mark for a game that is won, next or still locked.</summary>
    public string GetMarkPicture(int game, int wins, bool isCurrent)
    {
        if (game < wins) return GetMarkPicture(game);
        var state = game == wins && isCurrent ? "next" : "off";
        return Replacements.GetValueOrDefault($"mark-{state}") ?? $"holiday/{MarkPrefix}-{state}";
    }

    public TextStyle TitleStyle(float size) => Look.Title(Look.Petal, size) with { Stroke = Title, Shadow = Title };

    string FindPicture(string picture) => Replacements.GetValueOrDefault(picture) ?? $"holiday/{picture}-{Name}";
}
