namespace Trillium.Engine;

/// <summary>A group of voices that are made louder, softer or silent together.</summary>
public sealed class Bus
{
    public float Volume { get; set; } = 1;
    public bool Muted { get; set; }

    /// <summary>While set, its voices stand still, whatever their own pause says.</summary>
    public bool Paused { get; set; }

    internal float Gain => Muted ? 0 : Volume;
}
