using System.Numerics;

namespace Trillium.Engine;

/// <summary>Describes how particles are emitted and how they move. Lengths are in canvas units, angles in degrees, clockwise.</summary>
public sealed record Emitter(params string[] Pictures)
{
    /// <summary>Particles emitted at the start.</summary>
    public int Burst { get; init; }
    /// <summary>Particles emitted per second, for <see cref="Seconds"/> or until the effect is stopped.</summary>
    public float PerSecond { get; init; }
    public float Seconds { get; init; } = float.PositiveInfinity;

    /// <summary>The lifetime of a particle, in seconds. Unlimited if there is a <see cref="Ground"/>.</summary>
    public RandomRange Lifetime { get; init; } = 1;
    /// <summary>How far the start point of a particle is moved in the direction of its <see cref="Angle"/>.</summary>
    public RandomRange Offset { get; init; }
    /// <summary>The size of the area around the centre in which particles start.</summary>
    public Vector2 SpawnArea { get; init; }
    /// <summary>The direction in which a particle flies. 0 is to the right.</summary>
    public RandomRange Angle { get; init; } = (0, 360);
    public RandomRange Speed { get; init; }
    /// <summary>How fast the speed decreases. With a drag of 1, 37 % of the speed remains after one second.</summary>
    public float Drag { get; init; }
    /// <summary>Added to the speed each second, such as gravity. Positive y is down.</summary>
    public Vector2 Acceleration { get; init; }

    /// <summary>How far below the emitter a particle lands and stays. Null if there is no ground. With <see cref="PerSecond"/>, limit
    /// <see cref="Seconds"/>, too.</summary>
    public RandomRange? Ground { get; init; }

    /// <summary>Maximum speed of an additional movement from side to side, like that of falling leaves.</summary>
    public RandomRange Sway { get; init; }

    /// <summary>The length of the picture's longer side.</summary>
    public RandomRange Size { get; init; } = 32;
    /// <summary>Scale at the start and at the end of a particle's life.</summary>
    public float StartScale { get; init; } = 1;
    public float EndScale { get; init; } = 1;
    /// <summary>The angle of the picture at the start.</summary>
    public RandomRange Rotation { get; init; } = (0, 360);
    /// <summary>Degrees per second.</summary>
    public RandomRange Spin { get; init; }
    /// <summary>Whether the particle's <see cref="Angle"/> is added to the picture's <see cref="Rotation"/>.</summary>
    public bool FacesDirection { get; init; }

    /// <summary>Each particle gets one of these at random.</summary>
    public Color[] Tints { get; init; } = [Color.White];
    /// <summary>The fractions of a particle's life in which it fades in and out.</summary>
    public float FadeIn { get; init; }
    public float FadeOut { get; init; } = 0.5f;
    public Blend Blend { get; init; }

    /// <summary>Maximum number of particles that exist at the same time.</summary>
    internal int Capacity => Burst + (int)MathF.Ceiling(PerSecond * MathF.Min(Seconds, Ground is null ? Lifetime.Max : float.MaxValue));
}
