using Trillium.Kit;
using Trillium.Object3D;

namespace Trillium.SpecialWeek;

/// <summary>A feast such as Christmas: an event of several days, each with games on the 3D table.</summary>
/// <param name="OriginName">Name of the feast in the settings.</param>
/// <param name="FirstDay">Returns the first day of the feast in a year. The settings may define another one.</param>
public sealed record SpecialWeekType(string OriginName, string DisplayName, Func<int, DateTime> FirstDay)
{
    /// <summary>All built-in feasts. None begins before the previous one has ended.</summary>
    public static readonly IReadOnlyList<SpecialWeekType> All =
    [
        new("valentine", "Valentine!", year => new(year, 2, 7))
        {
            Art = new("valentine")
            {
                SharedArt = "easter", MarkPrefix = "mark-valentine", MarkSuffixes = ["rose", "honey", "berry"],
                RoadSuffixes = ["heart-rose", "heart-white", "heart-red", "heart-rose", "heart-white"],
                UnlitRoadSuffix = "bud", Title = "#7E1848", Ink = "#2F5F4A",
            },
            Pack = new("tiles/64-rose-garden", "tiles/17-sweets", "tiles/08-tea", "tiles/25-birds", "tiles/54-hat-shop", "tiles/31-meadow"),
            Theme = TableTheme.Valentine, Music = Arrangements.Valentine,
            Layouts = ["heart", "valentine_ring", "flower", "valentine_cupid_bow", "valentine_heart_key"],
        },
        new("easter", "Easter", year => FeastCalendar.GetEasterSunday(year).AddDays(-6))
        {
            Art = new("easter")
            {
                MarkPrefix = "mark", MarkSuffixes = ["honey", "rose", "sky"],
                RoadSuffixes = ["flower-honey", "flower-rose", "flower-sky", "flower-white", "flower-berry"],
                UnlitRoadSuffix = "bud", Ribbon = "kit/ribbon", Title = "#A12F60", Ink = "#2F6B50",
            },
            Pack = new("seasons/easter/tiles", "tiles/13-farm", "tiles/47-buns", "tiles/31-meadow", "tiles/25-birds", "tiles/37-insects"),
            Theme = TableTheme.Easter, Music = Arrangements.Easter, Layouts = ["flower", "pyramid2", "house", "star", "gift"],
        },
        new("autumn", "Autumn Treasure", year => new(year, 9, 21))
        {
            Art = new("autumn")
            {
                MarkPrefix = "mark-autumn", MarkSuffixes = ["honey", "rose", "leaf"],
                RoadSuffixes = ["leaf-honey", "leaf-rose", "leaf-orange", "leaf-leaf", "leaf-berry"],
                UnlitRoadSuffix = "nut", Title = "#6E1F24", Ink = "#6B3E1E",
            },
            Pack = new("tiles/10-autumn", "tiles/01-orchard", "tiles/05-vegetables", "tiles/13-farm", "tiles/51-cellar", "tiles/28-herbs"),
            Theme = TableTheme.Autumn, Music = Arrangements.Autumn, Layouts = ["house", "flower", "pyramid2", "star", "gift"],
        },
        new("halloween", "Horror Party", year => new(year, 10, 24))
        {
            Art = new("halloween")
            {
                SharedArt = "autumn", PlateArt = "halloween", MarkPrefix = "mark-halloween", MarkSuffixes = ["honey", "berry", "leaf"],
                RoadSuffixes = ["lantern-honey", "lantern-berry", "lantern-honey", "lantern-leaf", "lantern-honey"],
                UnlitRoadSuffix = "lantern-off", Rabbit = "holiday/rabbit-halloween", Title = "#2B1760", Ink = "#43297A",
            },
            Pack = new("tiles/06-night", "tiles/61-magic-show", "tiles/35-carnival", "tiles/53-night-pond", "tiles/17-sweets", "tiles/10-autumn"),
            Theme = TableTheme.Halloween, Music = Arrangements.Halloween, Layouts = ["house", "star", "pyramid2", "heart", "gift"],
        },
        new("thanksgiving", "It's Turkey Time!", year => FeastCalendar.GetThanksgiving(year).AddDays(-6))
        {
            Art = new("thanksgiving")
            {
                SharedArt = "autumn", MarkPrefix = "mark-autumn", MarkSuffixes = ["honey", "rose", "leaf"],
                RoadSuffixes = ["wheat", "leaf-rose", "wheat", "leaf-orange", "wheat"],
                UnlitRoadSuffix = "nut", Title = "#123F34", Ink = "#6B3E1E",
            },
            Pack = new("tiles/10-autumn", "tiles/05-vegetables", "tiles/03-bakery", "tiles/16-picnic", "tiles/13-farm", "tiles/23-kitchen"),
            Theme = TableTheme.Thanksgiving, Music = Arrangements.Thanksgiving, Layouts = ["house", "heart", "flower", "pyramid2", "star"],
        },
        new("xmas", "Christmas", year => new(year, 12, 18))
        {
            Art = new("winter")
            {
                MarkPrefix = "light", MarkSuffixes = ["honey", "rose", "sky"],
                RoadSuffixes = ["light-honey", "light-rose", "light-sky", "light-leaf", "light-berry"],
                UnlitRoadSuffix = "light-off", Title = "#7E1836", Ink = "#35588F",
            },
            Pack = new("seasons/winter/tiles", "tiles/14-winter", "tiles/63-polar-station", "tiles/09-toys", "tiles/03-bakery"),
            Theme = TableTheme.Winter, Music = Arrangements.Winter,
            Layouts = ["christmas_tree", "gift", "christmas_stocking", "christmas_bell", "christmas_snow_flake", "christmas_candy_cane",
                "christmas_reindeer"],
        },
        new("newyear", "New Year", year => new(year, 12, 28))
        {
            Art = new("newyear")
            {
                SharedArt = "winter", OwnChestStates = ["", "open", "full"], MarkPrefix = "light", MarkSuffixes = ["honey", "rose", "sky"],
                RoadSuffixes = ["sparkler-honey", "sparkler-rose", "sparkler-sky", "sparkler-honey", "sparkler-rose"],
                UnlitRoadSuffix = "light-off", Rabbit = "holiday/rabbit-newyear", Title = "#12245A", Ink = "#35588F",
                CreateAnimations = now => new NewYearSky(isOldYear: now.Month == 12),
            },
            Pack = new("tiles/45-celebration", "tiles/69-moon-festival", "tiles/14-winter", "tiles/67-street-music", "tiles/08-tea"),
            Theme = TableTheme.NewYear, Music = Arrangements.NewYear, Layouts = ["star", "christmas_bell", "gift", "christmas_snow_flake", "house"],
        },
    ];

    /// <summary>Pictures of the pieces in the feast's games.</summary>
    public required SpecialPack Pack { get; init; }

    public required TableTheme Theme { get; init; }

    public required SpecialWeekArt Art { get; init; }

    /// <summary>Arrangement of the music while the feast's map is open.</summary>
    public required Arrangement Music { get; init; }

    /// <summary>Names of the figures in which the pieces of the last game of each day are laid out.</summary>
    public required string[] Layouts { get; init; }

    /// <summary>Picture of the feast's button on the home screen.</summary>
    public string Icon { get => field ?? $"holiday/icon-{OriginName}"; init; }

    /// <summary>Finds a built-in feast by its name in the settings; null if there is none.</summary>
    public static SpecialWeekType? Convert(string? name) =>
        All.FirstOrDefault(type => type.OriginName.Equals(name, StringComparison.OrdinalIgnoreCase));
}
