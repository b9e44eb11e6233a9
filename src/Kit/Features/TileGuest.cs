namespace Trillium.Kit;

/// <summary>An animal or object that hides in the tiles of a level for the player to find.</summary>
/// <param name="Name">Name shown to the player.</param>
/// <param name="Picture">Picture in the counter of found guests. Also shown when the guest leaves its tile.</param>
public sealed record TileGuest(string Name, string Picture)
{
    public static readonly TileGuest Ladybird = new("ladybird", "weekly/ladybird-flying") { TilePictures = ("weekly/guest", "weekly/guest-asleep") };

    /// <summary>Pictures of a whole tile with the guest on it, awake and asleep. Null for objects, which always look the same.</summary>
    public (string Awake, string Asleep)? TilePictures { get; init; }
}
