using Trillium.Engine;

namespace Trillium.Object3D;

/// <summary>The pieces that lie on the table at a feast.</summary>
/// <param name="PackName">How settings call the feast.</param>
/// <param name="Folders">Where their pictures lie: first those that the feast is known by.</param>
public sealed record SpecialPack(string PackName, params string[] Folders)
{
    public static readonly IReadOnlyList<SpecialPack> Packs =
    [
        new("autumn", "tiles/10-autumn", "tiles/01-orchard", "tiles/05-vegetables", "tiles/13-farm", "tiles/51-cellar", "tiles/28-herbs"),
        new("halloween", "tiles/06-night", "tiles/61-magic-show", "tiles/35-carnival", "tiles/53-night-pond", "tiles/17-sweets", "tiles/10-autumn"),
        new("xmas", "seasons/winter/tiles", "tiles/14-winter", "tiles/63-polar-station", "tiles/09-toys", "tiles/03-bakery"),
        new("newyear", "tiles/45-celebration", "tiles/69-moon-festival", "tiles/14-winter", "tiles/67-street-music", "tiles/08-tea"),
        new("thanksgiving", "tiles/10-autumn", "tiles/05-vegetables", "tiles/03-bakery", "tiles/16-picnic", "tiles/13-farm", "tiles/23-kitchen"),
        new("valentine", "tiles/64-rose-garden", "tiles/17-sweets", "tiles/08-tea", "tiles/25-birds", "tiles/54-hat-shop", "tiles/31-meadow"),
        new("easter", "seasons/easter/tiles", "tiles/13-farm", "tiles/47-buns", "tiles/31-meadow", "tiles/25-birds", "tiles/37-insects"),
    ];

    /// <summary>A picture for each kind, in the order in which the games of the feast go through them. Those of the first folder are spread
    /// evenly among the others, so that each game shows some.</summary>
    public IReadOnlyList<string> ObjectList => field ??=
        [.. Spread(Folders[..1]).Concat(Spread(Folders[1..])).OrderBy(picture => picture.Place).Select(picture => picture.Name)];

    /// <summary>Null for a feast that has none.</summary>
    public static SpecialPack? Find(string packName) =>
        Packs.FirstOrDefault(pack => pack.PackName.Equals(packName, StringComparison.OrdinalIgnoreCase));

    /// <summary>The pictures of these folders, each with its place on a way from 0 to 1.</summary>
    static IEnumerable<(float Place, string Name)> Spread(string[] folders)
    {
        var pictures = folders.SelectMany(Picture.FindAll).ToList();
        return pictures.Select((picture, i) => ((i + 0.5f) / pictures.Count, picture.Name));
    }
}
