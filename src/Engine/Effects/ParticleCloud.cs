using System.Numerics;

namespace Trillium.Engine;

/// <summary>The flying pictures of one <see cref="Emitter"/>, the oldest first.</summary>
sealed class ParticleCloud(Emitter spray)
{
    const float SwayRate = 2;
    /// <summary>What is no faster may take its steps in every second frame.</summary>
    const float Slow = 200;

    readonly Picture[] pictures = Array.ConvertAll(spray.Pictures, Picture.Find);
    readonly Mote[] motes = new Mote[spray.Capacity];
    /// <summary>The size in which its pictures are drawn, before each gets its own.</summary>
    readonly float largest = spray.Size.Most * MathF.Max(spray.GrowFrom, spray.GrowTo);
    /// <summary>For what is always in the air. Neighbours take turns, so that less of the window is drawn anew in each frame.</summary>
    readonly bool takesTurns = spray.Burst == 0 && float.IsPositiveInfinity(spray.Seconds) && spray.Speed.Most < Slow;
    int count, thrown, frame;
    float due;
    float age;

    struct Mote
    {
        public Picture Picture;
        public Color Tint;
        public Vector2 Position, Speed;
        public float Size, Rotation, Spin, Sway, Age, Life;
        /// <summary>The seconds since its last step.</summary>
        public float Pause;
        public bool IsOdd;
    }

    public void Begin()
    {
        count = 0;
        age = 0;
        due = spray.Burst;
    }

    public void Stop() => (age, due) = (float.PositiveInfinity, 0);

    /// <summary>Lets time pass; false once nothing is left and nothing more will come.</summary>
    public bool Step(float seconds, in Matrix3x2 place, Random random)
    {
        frame++;
        for (var i = count - 1; i >= 0; i--)
        {
            ref var mote = ref motes[i];
            mote.Pause += seconds;
            if (takesTurns && mote.IsOdd == (frame % 2 == 0)) continue;
            Step(ref mote, mote.Pause);
            if (mote.Age >= mote.Life) Array.Copy(motes, i + 1, motes, i, --count - i);
        }
        if (age < spray.Seconds)
        {
            age += seconds;
            due += spray.PerSecond * seconds;
        }
        for (; due >= 1; due--)
            if (count < motes.Length) motes[count++] = Throw(place, random) with { IsOdd = ++thrown % 2 == 1 };
        return count > 0 || (age < spray.Seconds && spray.PerSecond > 0);
    }

    public void Draw(Painter painter)
    {
        for (var i = 0; i < count; i++)
        {
            ref readonly var mote = ref motes[i];
            var share = mote.Age / mote.Life;
            var size = mote.Picture.SizeFor(largest);
            var zoom = mote.Size * float.Lerp(spray.GrowFrom, spray.GrowTo, share) / largest;
            var fade = MathF.Min(Ramp(share, spray.FadeIn), Ramp(1 - share, spray.FadeOut));
            var turn = Matrix3x2.CreateRotation(mote.Rotation * MathF.PI / 180);
            painter.Place = Matrix3x2.CreateScale(zoom) * turn * Matrix3x2.CreateTranslation(mote.Position);
            painter.Picture(mote.Picture, new(-size / 2, size), mote.Tint with { A = (byte)(mote.Tint.A * fade) }, spray.Blend);
        }
    }

    void Step(ref Mote mote, float seconds)
    {
        mote.Pause = 0;
        mote.Age += seconds;
        mote.Speed = mote.Speed * MathF.Exp(-spray.Drag * seconds) + spray.Pull * seconds;
        mote.Position += mote.Speed * seconds;
        mote.Position.X += mote.Sway * MathF.Sin(mote.Age * SwayRate) * seconds;
        mote.Rotation += mote.Spin * seconds;
    }

    static float Ramp(float share, float length) => length <= 0 ? 1 : MathF.Min(1, share / length);

    Mote Throw(in Matrix3x2 place, Random random)
    {
        var angle = spray.Angle.Draw(random);
        var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
        var way = Vector2.TransformNormal(new(cos, sin), place);
        var start = new Vector2(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f) * spray.Field;
        return new()
        {
            Picture = pictures[random.Next(pictures.Length)],
            Tint = spray.Tints[random.Next(spray.Tints.Length)],
            Position = Vector2.Transform(start, place) + way * spray.Distance.Draw(random),
            Speed = way * spray.Speed.Draw(random),
            Size = spray.Size.Draw(random) * way.Length(),
            Rotation = spray.Rotation.Draw(random) + (spray.Points ? angle : 0),
            Spin = spray.Spin.Draw(random),
            Sway = spray.Sway.Draw(random),
            Life = spray.Life.Draw(random),
        };
    }
}
