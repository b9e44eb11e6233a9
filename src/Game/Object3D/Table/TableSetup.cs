using Trillium.Engine;

namespace Trillium.Object3D;

/// <summary>Defines a game on the table.</summary>
public sealed record TableSetup
{
    /// <summary>Number of triples, unless a layout defines it.</summary>
    public int Triples { get; init; } = 48;

    /// <summary>Name and size of the layout, see <see cref="MahjongMapCreator.GetMaps"/>; null for a heap.</summary>
    public IReadOnlyDictionary<string, string>? Layout { get; init; }

    /// <summary>Time limit in seconds.</summary>
    public float Seconds { get; init; } = 600;

    /// <summary>Percentages of covered and linked pieces.</summary>
    public IReadOnlyList<ExtraObjectShare> Extras { get; init; } = [];

    /// <summary>Number of triples that lightning removes before the player begins.</summary>
    public int Strikes { get; init; }

    /// <summary>Pictures of the pieces. They repeat if there are more triples than pictures.</summary>
    public IReadOnlyList<Picture> Kinds { get => field ??= [.. Picture.FindAll("tiles/00-garden")]; init; }

    public TableTheme Theme { get; init; } = TableTheme.Everyday;
}
