namespace Trillium.Kit;

/// <summary>What hides in the tiles of a level.</summary>
/// <param name="Name">For the player.</param>
/// <param name="Picture">As it is found and counted.</param>
public sealed record TileGuest(string Name, string Picture)
{
    public static readonly TileGuest Ladybird = new("ladybird", "weekly/ladybird-flying") { Hidden = ("weekly/guest", "weekly/guest-asleep") };

    /// <summary>How it sits in its tile and sleeps there, drawn on a whole tile. Things that do neither lie there as they are.</summary>
    public (string Awake, string Asleep)? Hidden { get; init; }
}
