namespace Trillium.Kit;

/// <summary>An animal or object that hides in the tiles of a level for the player to find.</summary>
/// <param name="Name">Name shown to the player.</param>
/// <param name="Picture">Picture of the guest when it leaves its tile.</param>
public sealed record TileGuest(string Name, string Picture)
{
    public static readonly TileGuest Ladybird = new("ladybird", "weekly/ladybird-flying") { TilePictures = ("weekly/guest", "weekly/guest-asleep") };

    /// <summary>Pictures of the guest on its tile, awake and asleep. Null to show <see cref="Picture"/> there, too.</summary>
    public (string Awake, string Asleep)? TilePictures { get; init; }

    /// <summary>Name of the ordinary tile that players could mistake for the guest; by default the tile with the guest's name. Levels with the guest
    /// do not use it.</summary>
    public string SimilarTile { get => field ?? Name; init; }
}
