namespace Trillium.Kit;

/// <summary>An animal or object that hides in the tiles of a level.</summary>
/// <param name="Name">Name shown to the player.</param>
/// <param name="Picture">Picture for the counter and when it is found.</param>
public sealed record TileGuest(string Name, string Picture)
{
    public static readonly TileGuest Ladybird = new("ladybird", "weekly/ladybird-flying") { Hidden = ("weekly/guest", "weekly/guest-asleep") };

    /// <summary>Pictures of the guest in its tile, awake and asleep, drawn on a whole tile. Null for objects, which always look the same.</summary>
    public (string Awake, string Asleep)? Hidden { get; init; }
}
