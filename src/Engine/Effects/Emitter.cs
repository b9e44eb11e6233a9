using System.Numerics;

namespace Trillium.Engine;

/// <summary>How small pictures are thrown and what becomes of them. Lengths are canvas units, angles degrees clockwise from "to the right".</summary>
public sealed record Emitter(params string[] Pictures)
{
    /// <summary>Thrown at once.</summary>
    public int Burst { get; init; }
    /// <summary>Thrown one after the other for <see cref="Seconds"/>, or until it is stopped.</summary>
    public float PerSecond { get; init; }
    public float Seconds { get; init; } = float.PositiveInfinity;

    /// <summary>Seconds that each is seen.</summary>
    public Between Life { get; init; } = 1;
    /// <summary>How far from the middle each begins.</summary>
    public Between Distance { get; init; }
    /// <summary>The size of the field in which they begin, about the middle.</summary>
    public Vector2 Field { get; init; }
    public Between Angle { get; init; } = (0, 360);
    public Between Speed { get; init; }
    /// <summary>The share of its speed that it loses in a second.</summary>
    public float Drag { get; init; }
    /// <summary>What pulls it, by this much speed a second; down is positive.</summary>
    public Vector2 Pull { get; init; }

    /// <summary>How far below its place each lands, if there is ground. There it lies flat and stays.</summary>
    public Between? Ground { get; init; }

    /// <summary>How fast each swings from side to side on its way, as leaves do.</summary>
    public Between Sway { get; init; }

    /// <summary>The longer side of the picture.</summary>
    public Between Size { get; init; } = 32;
    /// <summary>How large it is when it is born and when it goes, measured in its size.</summary>
    public float GrowFrom { get; init; } = 1;
    public float GrowTo { get; init; } = 1;
    public Between Rotation { get; init; } = (0, 360);
    /// <summary>Degrees a second.</summary>
    public Between Spin { get; init; }
    /// <summary>Turned the way it was thrown, <see cref="Rotation"/> aside.</summary>
    public bool Points { get; init; }

    /// <summary>One of these for each.</summary>
    public Color[] Tints { get; init; } = [Color.White];
    /// <summary>The shares of its life in which it comes into sight and in which it fades.</summary>
    public float FadeIn { get; init; }
    public float FadeOut { get; init; } = 0.5f;
    public Blend Blend { get; init; }

    /// <summary>The most that can be seen at a time.</summary>
    internal int Capacity => Burst + (int)MathF.Ceiling(PerSecond * MathF.Min(Seconds, Life.Most));
}
