namespace Trillium.Engine;

/// <summary>A group of playing sounds (voices) with a common volume.</summary>
public sealed class Bus
{
    public float Volume { get; set; } = 1;
    public bool Muted { get; set; }

    /// <summary>If true, all its voices are paused.</summary>
    public bool Paused { get; set; }

    internal float Gain => Muted ? 0 : Volume;
}
