using System.Numerics;

namespace Trillium.Engine;

/// <summary>The flying pictures of one <see cref="Emitter"/>, the oldest first.</summary>
sealed class ParticleCloud(Emitter emitter)
{
    const float SwayRate = 2;
    /// <summary>How high the picture of what lies on the ground is seen, and over which height it comes to lie so.</summary>
    const float Flat = 0.5f, TurningHeight = 120;
    /// <summary>What is no faster may take its steps in every second frame.</summary>
    const float Slow = 200;

    static readonly Color shadeTint = new(0, 40, 32, 70);
    static readonly Vector2 shade = new(2, 4);

    readonly Picture[] pictures = Array.ConvertAll(emitter.Pictures, Picture.Find);
    readonly Mote[] motes = new Mote[emitter.Capacity];
    /// <summary>The size in which its pictures are drawn, before each gets its own.</summary>
    readonly float largest = emitter.Size.Most * MathF.Max(emitter.GrowFrom, emitter.GrowTo);
    /// <summary>For what is always in the air. Neighbours take turns, so that less of the window is drawn anew in each frame.</summary>
    readonly bool takesTurns = emitter.Burst == 0 && float.IsPositiveInfinity(emitter.Seconds) && emitter.Speed.Most < Slow;
    int count, thrown, frame;
    float due;
    float age;

    struct Mote
    {
        /// <summary>Which of the pictures it is.</summary>
        public int Picture;
        public Color Tint;
        public Vector2 Position, Speed;
        public float Size, Rotation, Spin, Sway, Age, Life;
        /// <summary>The seconds since its last step.</summary>
        public float Pause;
        public bool IsOdd;
        /// <summary>The height at which it lands.</summary>
        public float Ground;

        public readonly bool Lies => Position.Y >= Ground;
    }

    /// <summary>Whether anything is still in the air, or on its way there.</summary>
    public bool Moves { get; private set; }

    public void Begin()
    {
        count = 0;
        age = 0;
        due = emitter.Burst;
    }

    public void Stop() => (age, due) = (float.PositiveInfinity, 0);

    /// <summary>Lets time pass; false once nothing is left and nothing more will come.</summary>
    public bool Step(float seconds, in Matrix3x2 place, Random random)
    {
        frame++;
        Moves = age < emitter.Seconds && emitter.PerSecond > 0;
        for (var i = count - 1; i >= 0; i--)
        {
            ref var mote = ref motes[i];
            if (mote.Lies) continue;
            Moves = true;
            mote.Pause += seconds;
            if (takesTurns && mote.IsOdd == (frame % 2 == 0)) continue;
            Step(ref mote, mote.Pause);
            if (mote.Age >= mote.Life) Array.Copy(motes, i + 1, motes, i, --count - i);
        }
        if (age < emitter.Seconds)
        {
            age += seconds;
            due += emitter.PerSecond * seconds;
        }
        for (; due >= 1; due--)
        {
            if (count < motes.Length) motes[count++] = Throw(place, random) with { IsOdd = ++thrown % 2 == 1 };
            Moves = true;
        }
        return count > 0 || (age < emitter.Seconds && emitter.PerSecond > 0);
    }

    public void Draw(Painter painter)
    {
        for (var i = 0; i < count; i++)
        {
            ref readonly var mote = ref motes[i];
            var share = mote.Age / mote.Life;
            var picture = pictures[mote.Picture];
            var size = picture.SizeFor(largest);
            var zoom = mote.Size * float.Lerp(emitter.GrowFrom, emitter.GrowTo, share) / largest;
            var fade = MathF.Min(Ramp(share, emitter.FadeIn), Ramp(1 - share, emitter.FadeOut));
            var turn = Matrix3x2.CreateRotation(mote.Rotation * MathF.PI / 180);
            // It turns over as it comes down.
            var flat = Matrix3x2.CreateScale(1, float.Lerp(Flat, 1, Math.Clamp((mote.Ground - mote.Position.Y) / TurningHeight, 0, 1)));
            painter.Place = Matrix3x2.CreateScale(zoom) * turn * flat * Matrix3x2.CreateTranslation(mote.Position);
            if (mote.Lies)
            {
                painter.Place.Translation += shade;
                painter.Picture(picture, new(-size / 2, size), shadeTint);
                painter.Place.Translation = mote.Position;
            }
            painter.Picture(picture, new(-size / 2, size), mote.Tint with { A = (byte)(mote.Tint.A * fade) }, emitter.Blend);
        }
    }

    void Step(ref Mote mote, float seconds)
    {
        mote.Pause = 0;
        mote.Age += seconds;
        if (emitter.Drag != 0) mote.Speed *= MathF.Exp(-emitter.Drag * seconds);
        mote.Speed += emitter.Pull * seconds;
        mote.Position += mote.Speed * seconds;
        if (mote.Sway != 0) mote.Position.X += mote.Sway * MathF.Sin(mote.Age * SwayRate) * seconds;
        mote.Rotation += mote.Spin * seconds;
    }

    static float Ramp(float share, float length) => length <= 0 ? 1 : MathF.Min(1, share / length);

    Mote Throw(in Matrix3x2 place, Random random)
    {
        var angle = emitter.Angle.Draw(random);
        var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
        var way = Vector2.TransformNormal(new(cos, sin), place);
        var start = new Vector2(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f) * emitter.Field;
        return new()
        {
            Picture = random.Next(pictures.Length),
            Tint = emitter.Tints[random.Next(emitter.Tints.Length)],
            Position = Vector2.Transform(start, place) + way * emitter.Distance.Draw(random),
            Speed = way * emitter.Speed.Draw(random),
            Size = emitter.Size.Draw(random) * way.Length(),
            Rotation = emitter.Rotation.Draw(random) + (emitter.Points ? angle : 0),
            Spin = emitter.Spin.Draw(random),
            Sway = emitter.Sway.Draw(random),
            Life = emitter.Ground is null ? emitter.Life.Draw(random) : float.PositiveInfinity,
            Ground = place.M32 + emitter.Ground?.Draw(random) ?? float.PositiveInfinity,
        };
    }
}
