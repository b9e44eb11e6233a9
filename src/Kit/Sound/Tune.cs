namespace Trillium.Kit;

/// <summary>What one instrument plays in a sound effect.</summary>
public sealed record Tune(Instrument Instrument, string Notes, double Volume = 1);
