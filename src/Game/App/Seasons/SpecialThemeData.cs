using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.App;

/// <summary>What the game wears in a season.</summary>
/// <param name="Folder">Where its pictures lie.</param>
public sealed record SpecialThemeData(string Folder)
{
    /// <summary>All seasons that have art, by their names.</summary>
    public static readonly IReadOnlyDictionary<string, SpecialThemeData> All = new Dictionary<string, SpecialThemeData>
    {
        ["Christmas"] = new("seasons/winter")
        {
            ThemeDefaultName = "Winter House",
            Home = SeasonScenery.WinterGarden,
            Levels = SeasonScenery.WinterWay,
            Music = Arrangements.Winter,
            Pieces = ["MusicBGXmas", "Christmas_Night"],
            Flowers = ["seasons/winter/star-flower"],
            TitleFlower = "seasons/winter/star-flower",
            Petals = ["effects/snowflake", "effects/snow", "effects/star"],
            OtherTiles = ["14-winter/penguin", "14-winter/mitten", "14-winter/snowflake", "25-birds/robin", "45-celebration/gift"],
            TutorialLowTile = "star-flower",
            TutorialHighTile = "bauble",
        },
        ["Easter"] = new("seasons/easter")
        {
            ThemeDefaultName = "Easter House",
            Home = SeasonScenery.EasterGarden,
            Levels = SeasonScenery.EasterWay,
            Music = Arrangements.Easter,
            Flowers = [.. new[] { "berry", "honey", "leaf", "rose", "sky" }.Select(paint => $"seasons/easter/egg-{paint}")],
            Petals = ["effects/butterfly", "effects/heart", "effects/petal-honey"],
            TabChosen = "kit/tab-chosen",
            OtherTiles =
            [
                "00-garden/trillium", "00-garden/butterfly", "00-garden/bluebell", "05-vegetables/carrot", "13-farm/sheep", "25-birds/robin",
                "37-insects/ladybird", "03-bakery/muffin",
            ],
            TutorialLowTile = "tulip",
            TutorialHighTile = "egg-sky",
        },
    };

    /// <summary>What the garden is called in the collection meanwhile.</summary>
    public required string ThemeDefaultName { get; init; }

    public required Place Home { get; init; }

    /// <summary>The places of the levels; the way leads from one to the next and back to the first.</summary>
    public required IReadOnlyList<Place> Levels { get; init; }

    /// <summary>How all music is played.</summary>
    public required Arrangement Music { get; init; }

    /// <summary>Those that were written for it, and are not coloured then. Home plays the first.</summary>
    public IReadOnlyList<string> Pieces { get; init; } = [];

    /// <summary>What springs up where a level was won, and what flies through the air there.</summary>
    public required string[] Flowers { get; init; }
    public required string[] Petals { get; init; }

    /// <summary>Blooms at the ends of titles, where the season has its own.</summary>
    public string? TitleFlower { get; init; }

    /// <summary>Tiles that are dealt in the season beside its own.</summary>
    public required string[] OtherTiles { get; init; }

    /// <summary>Names of the tiles in the two rows of the first lesson.</summary>
    public required string TutorialLowTile { get; init; }
    public required string TutorialHighTile { get; init; }

    public string Logo => $"{Folder}/logo";
    /// <summary>Lies on the play button.</summary>
    public string ButtonPlay => $"{Folder}/play";
    /// <summary>Stands behind the week's button at home and lies on it: its parts "back" and "front".</summary>
    public string HomeWCDeco => $"{Folder}/week";
    public string HomeTab => $"{Folder}/home";
    public string TabBar => $"{Folder}/tab-bar";
    public string TabChosen { get => field ?? $"{Folder}/tab-chosen"; init; }

    /// <summary>The names of all pictures of its tiles.</summary>
    public IEnumerable<string> Tiles =>
        Picture.FindAll($"{Folder}/tiles").Select(picture => picture.Name).Concat(OtherTiles.Select(name => $"tiles/{name}"));
}
