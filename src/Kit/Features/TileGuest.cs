namespace Trillium.Kit;

/// <summary>An animal or object that hides in the tiles of a level for the player to find.</summary>
/// <param name="Name">Name shown to the player.</param>
/// <param name="Picture">Picture of the guest when it leaves its tile.</param>
public sealed record TileGuest(string Name, string Picture)
{
    public static readonly TileGuest Ladybird = new("ladybird", "weekly/ladybird-flying") { TilePictures = ("weekly/guest", "weekly/guest-asleep") };

    /// <summary>Pictures of the guest on its tile, awake and asleep. Null to show <see cref="Picture"/> there, too.</summary>
    public (string Awake, string Asleep)? TilePictures { get; init; }
}
