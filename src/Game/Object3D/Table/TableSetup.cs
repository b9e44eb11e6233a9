using Trillium.Engine;

namespace Trillium.Object3D;

/// <summary>What lies on the table in one game.</summary>
public sealed record TableSetup
{
    /// <summary>How many times three pieces, where a layout does not say so.</summary>
    public int Triples { get; init; } = 48;

    /// <summary>The layout by its name and size; null pours the pieces out in a heap.</summary>
    public IReadOnlyDictionary<string, string>? Layout { get; init; }

    public float Seconds { get; init; } = 600;

    /// <summary>Which shares of the pieces are covered or linked.</summary>
    public IReadOnlyList<ExtraObjectShare> Extras { get; init; } = [];

    /// <summary>How many triples lightning takes off the table before the player begins.</summary>
    public int Strikes { get; init; }

    /// <summary>The kinds of pieces; there are more triples than these in all but small games.</summary>
    public IReadOnlyList<Picture> Kinds { get => field ??= [.. Picture.FindAll("tiles/00-garden")]; init; }

    public TableTheme Theme { get; init; } = TableTheme.Everyday;
}
