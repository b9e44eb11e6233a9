namespace Trillium.Kit;

/// <summary>The notes of one instrument in a sound effect.</summary>
public sealed record Tune(Instrument Instrument, string Notes, double Volume = 1);
