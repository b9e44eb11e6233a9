using Trillium.Engine;

namespace Trillium.Object3D;

/// <summary>Defines a 3D game on the table: its pieces and time limit.</summary>
public sealed record TableSetup
{
    /// <summary>Number of triples in a heap; ignored if there is a layout.</summary>
    public int Triples { get; init; } = 48;

    /// <summary>Name and size of the layout, see <see cref="MahjongMapCreator.GetMaps"/>; null for a heap.</summary>
    public IReadOnlyDictionary<string, string>? Layout { get; init; }

    /// <summary>Time limit in seconds.</summary>
    public float Seconds { get; init; } = 600;

    /// <summary>Percentages of pieces with a cover or a link.</summary>
    public IReadOnlyList<ExtraObjectShare> ObstacleShares { get; init; } = [];

    /// <summary>Number of triples that lightning removes before the player begins.</summary>
    public int LightningTriples { get; init; }

    /// <summary>Pictures of the pieces.</summary>
    public IReadOnlyList<Picture> PiecePictures { get => field ??= [.. Picture.FindAll("tiles/00-garden")]; init; }
}
