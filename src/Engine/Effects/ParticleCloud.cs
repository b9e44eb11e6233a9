using System.Numerics;

namespace Trillium.Engine;

/// <summary>The particles of one <see cref="Emitter"/>, the oldest first.</summary>
sealed class ParticleCloud(Emitter emitter)
{
    /// <summary>Angular frequency of the movement from side to side, in radians per second.</summary>
    const float SwayRate = 2;
    /// <summary>Below TiltHeight, a falling picture begins to tilt. On the ground, its vertical scale is FlatScale.</summary>
    const float FlatScale = 0.5f, TiltHeight = 120;
    /// <summary>Below this initial speed, particles of permanent effects are moved only in every second frame.</summary>
    const float MaxSlowSpeed = 200;

    static readonly Color shadowColor = new(0, 40, 32, 70);
    static readonly Vector2 shadowOffset = new(2, 4);

    readonly Picture[] pictures = Array.ConvertAll(emitter.Pictures, Picture.Find);
    readonly Particle[] particles = new Particle[emitter.Capacity];
    /// <summary>All particles are drawn at this size and then scaled, so that those with the same picture share a texture.</summary>
    readonly float maxSize = emitter.Size.Max * MathF.Max(emitter.StartScale, emitter.EndScale);
    /// <summary>Whether only half of the particles move in each frame, so that less of the window must be redrawn.</summary>
    readonly bool movesHalfPerFrame = emitter.Burst == 0 && float.IsPositiveInfinity(emitter.Seconds) && emitter.Speed.Max < MaxSlowSpeed;
    int count, emittedCount, frame;
    float pendingParticles;
    float age;

    struct Particle
    {
        public int PictureIndex;
        public Color Tint;
        public Vector2 Position, Velocity;
        public float Size, Rotation, Spin, Sway, Age, Lifetime;
        /// <summary>Seconds since it was last moved.</summary>
        public float PendingSeconds;
        /// <summary>Whether it moves in odd frames, if only half of the particles move in each frame.</summary>
        public bool MovesInOddFrames;
        /// <summary>The y coordinate at which it lands.</summary>
        public float GroundY;

        public readonly bool HasLanded => Position.Y >= GroundY;
    }

    /// <summary>Whether a particle is moving or more will be emitted.</summary>
    public bool IsMoving { get; private set; }

    public void Begin()
    {
        count = 0;
        age = 0;
        pendingParticles = emitter.Burst;
    }

    public void Stop() => (age, pendingParticles) = (float.PositiveInfinity, 0);

    /// <summary>Advances the particles. Returns false when none is left and no more will be emitted.</summary>
    public bool Step(float seconds, in Matrix3x2 emitterTransform, Random random)
    {
        frame++;
        IsMoving = age < emitter.Seconds && emitter.PerSecond > 0;
        for (var i = count - 1; i >= 0; i--)
        {
            ref var particle = ref particles[i];
            if (particle.HasLanded) continue;
            IsMoving = true;
            particle.PendingSeconds += seconds;
            if (movesHalfPerFrame && particle.MovesInOddFrames == (frame % 2 == 0)) continue;
            Step(ref particle, particle.PendingSeconds);
            if (particle.Age >= particle.Lifetime) Array.Copy(particles, i + 1, particles, i, --count - i);
        }
        if (age < emitter.Seconds)
        {
            age += seconds;
            pendingParticles += emitter.PerSecond * seconds;
        }
        for (; pendingParticles >= 1; pendingParticles--)
        {
            if (count < particles.Length)
                particles[count++] = CreateParticle(emitterTransform, random) with { MovesInOddFrames = ++emittedCount % 2 == 1 };
            IsMoving = true;
        }
        return count > 0 || (age < emitter.Seconds && emitter.PerSecond > 0);
    }

    public void Draw(Painter painter)
    {
        for (var i = 0; i < count; i++)
        {
            ref readonly var particle = ref particles[i];
            var progress = particle.Age / particle.Lifetime;
            var picture = pictures[particle.PictureIndex];
            var size = picture.GetSizeWithin(maxSize);
            var zoom = particle.Size * float.Lerp(emitter.StartScale, emitter.EndScale, progress) / maxSize;
            var opacity = MathF.Min(GetOpacity(progress, emitter.FadeIn), GetOpacity(1 - progress, emitter.FadeOut));
            var rotation = Matrix3x2.CreateRotation(particle.Rotation * MathF.PI / 180);
            // Tilts the picture as the particle approaches the ground.
            var tilt = Matrix3x2.CreateScale(1, float.Lerp(FlatScale, 1, Math.Clamp((particle.GroundY - particle.Position.Y) / TiltHeight, 0, 1)));
            painter.Transform = Matrix3x2.CreateScale(zoom) * rotation * tilt * Matrix3x2.CreateTranslation(particle.Position);
            if (particle.HasLanded)
            {
                painter.Transform.Translation += shadowOffset;
                painter.DrawPicture(picture, new(-size / 2, size), shadowColor);
                painter.Transform.Translation = particle.Position;
            }
            painter.DrawPicture(picture, new(-size / 2, size), particle.Tint with { A = (byte)(particle.Tint.A * opacity) }, emitter.Blend);
        }
    }

    void Step(ref Particle particle, float seconds)
    {
        particle.PendingSeconds = 0;
        particle.Age += seconds;
        if (emitter.Drag != 0) particle.Velocity *= MathF.Exp(-emitter.Drag * seconds);
        particle.Velocity += emitter.Acceleration * seconds;
        particle.Position += particle.Velocity * seconds;
        if (particle.Sway != 0) particle.Position.X += particle.Sway * MathF.Sin(particle.Age * SwayRate) * seconds;
        particle.Rotation += particle.Spin * seconds;
    }

    static float GetOpacity(float progress, float fadeLength) => fadeLength <= 0 ? 1 : MathF.Min(1, progress / fadeLength);

    Particle CreateParticle(in Matrix3x2 transform, Random random)
    {
        var angle = emitter.Angle.Next(random);
        var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
        var direction = Vector2.TransformNormal(new(cos, sin), transform);
        var start = new Vector2(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f) * emitter.SpawnArea;
        return new()
        {
            PictureIndex = random.Next(pictures.Length),
            Tint = emitter.Tints[random.Next(emitter.Tints.Length)],
            Position = Vector2.Transform(start, transform) + direction * emitter.Offset.Next(random),
            Velocity = direction * emitter.Speed.Next(random),
            Size = emitter.Size.Next(random) * direction.Length(),
            Rotation = emitter.Rotation.Next(random) + (emitter.FacesDirection ? angle : 0),
            Spin = emitter.Spin.Next(random),
            Sway = emitter.Sway.Next(random),
            Lifetime = emitter.Ground is null ? emitter.Lifetime.Next(random) : float.PositiveInfinity,
            GroundY = transform.M32 + emitter.Ground?.Next(random) ?? float.PositiveInfinity,
        };
    }
}
