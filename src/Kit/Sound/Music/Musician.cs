namespace Trillium.Kit;

/// <summary>Who plays in a piece: how loud, where between left (-1) and right (1), and from which key upward the notes of a chord are
/// counted.</summary>
public sealed record Musician(string Name, Instrument Instrument, double Volume, double Side = 0, string Floor = "d4");
