using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.App;

/// <summary>Art and music of a season.</summary>
/// <param name="Folder">Folder with the season's pictures.</param>
public sealed record SpecialThemeData(string Folder)
{
    /// <summary>All seasons with art, by name.</summary>
    public static readonly IReadOnlyDictionary<string, SpecialThemeData> All = new Dictionary<string, SpecialThemeData>
    {
        ["Christmas"] = new("seasons/winter")
        {
            ThemeDefaultName = "Winter House",
            Home = SeasonScenery.WinterGarden,
            Levels = SeasonScenery.WinterLevelPlaces,
            Music = Arrangements.Winter,
            MusicPieces = ["MusicBGXmas", "Christmas_Night"],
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
            Levels = SeasonScenery.EasterLevelPlaces,
            Music = Arrangements.Easter,
            Flowers = [.. new[] { "berry", "honey", "leaf", "rose", "sky" }.Select(color => $"seasons/easter/egg-{color}")],
            Petals = ["effects/butterfly", "effects/heart", "effects/petal-honey"],
            SelectedTab = "kit/tab-chosen",
            OtherTiles =
            [
                "00-garden/trillium", "00-garden/butterfly", "00-garden/bluebell", "05-vegetables/carrot", "13-farm/sheep", "25-birds/robin",
                "37-insects/ladybird", "03-bakery/muffin",
            ],
            TutorialLowTile = "tulip",
            TutorialHighTile = "egg-sky",
        },
    };

    /// <summary>Title of the collection's first picture during the season.</summary>
    public required string ThemeDefaultName { get; init; }

    /// <summary>Background scene of the home screen.</summary>
    public required Place Home { get; init; }

    /// <summary>Background scenes of the levels. They change every <see cref="Places.LevelsPerPlace"/> levels and repeat after the last
    /// one.</summary>
    public required IReadOnlyList<Place> Levels { get; init; }

    /// <summary>How the normal music is played during the season, for example with other instruments.</summary>
    public required Arrangement Music { get; init; }

    /// <summary>Music written for the season. The first piece is played on the home screen.</summary>
    public IReadOnlyList<string> MusicPieces { get; init; } = [];

    /// <summary>Pictures of the flowers in the animation of a win.</summary>
    public required string[] Flowers { get; init; }
    /// <summary>Pictures of additional particles in the animation of a win.</summary>
    public required string[] Petals { get; init; }

    /// <summary>Picture of the flowers beside titles, if the season has its own.</summary>
    public string? TitleFlower { get; init; }

    /// <summary>Tiles of the normal packs that also belong to the season's tiles.</summary>
    public required string[] OtherTiles { get; init; }

    /// <summary>Name of the tile in the lower row of the first lesson.</summary>
    public required string TutorialLowTile { get; init; }
    /// <summary>Name of the tile in the upper row of the first lesson.</summary>
    public required string TutorialHighTile { get; init; }

    public string Logo => $"{Folder}/logo";
    /// <summary>Decoration on the play button.</summary>
    public string ButtonPlay => $"{Folder}/play";
    /// <summary>Decoration of the weekly challenge's button on the home screen.</summary>
    public string HomeWCDeco => $"{Folder}/week";
    public string HomeTab => $"{Folder}/home";
    public string TabBar => $"{Folder}/tab-bar";
    public string SelectedTab { get => field ?? $"{Folder}/tab-chosen"; init; }

    /// <summary>Picture names of the season's tiles, including <see cref="OtherTiles"/>.</summary>
    public IEnumerable<string> Tiles =>
        Picture.FindAll($"{Folder}/tiles").Select(picture => picture.Name).Concat(OtherTiles.Select(name => $"tiles/{name}"));
}
