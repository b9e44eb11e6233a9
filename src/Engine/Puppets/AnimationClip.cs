using System.Numerics;

namespace Trillium.Engine;

/// <summary>A short play for the parts of a <see cref="Puppet"/>, told as what each part does at which time:
/// <c>new Act("hop", 0.6f).Move("box", (0, 0, 0), (0.3f, 0, -20), (0.6f, 0, 0)).Turn("lid", (0.2f, 0), (0.3f, -15), (0.5f, 0))</c>.
/// All is counted from how the parts stand at rest: ways and angles are added to that, sizes and alphas multiplied with it.</summary>
public sealed class Act(string name, float length)
{
    readonly List<Motion> motions = [];

    enum Kind : byte { Move, Turn, Scale, Fade }

    readonly record struct Motion(string Part, Kind Kind, Moment[] Moments);

    public string Name { get; } = name;
    public float Length { get; } = length;

    public Act Move(string part, params Moment[] moments) => Add(part, Kind.Move, moments);
    public Act Turn(string part, params Moment[] moments) => Add(part, Kind.Turn, moments);
    public Act Scale(string part, params Moment[] moments) => Add(part, Kind.Scale, moments);
    public Act Fade(string part, params Moment[] moments) => Add(part, Kind.Fade, moments);

    /// <summary>Those that it moves, one for each of its motions; null where a puppet has none of that name.</summary>
    internal Puppet.Part?[] PartsOf(Dictionary<string, Puppet.Part> parts) => [.. motions.Select(motion => parts.GetValueOrDefault(motion.Part))];

    /// <param name="parts">What <see cref="PartsOf"/> has answered.</param>
    internal void Apply(float time, Puppet.Part?[] parts)
    {
        for (var i = 0; i < parts.Length; i++)
        {
            if (parts[i] is not { } part) continue;
            var value = At(time, motions[i].Moments);
            ref var pose = ref part.Pose;
            switch (motions[i].Kind)
            {
                case Kind.Move: pose.Position += value; break;
                case Kind.Turn: pose.Rotation += value.X; break;
                case Kind.Scale: pose.Scale *= value; break;
                case Kind.Fade: pose.Alpha *= value.X; break;
            }
        }
    }

    Act Add(string part, Kind kind, Moment[] moments)
    {
        motions.Add(new(part, kind, moments));
        return this;
    }

    static Vector2 At(float time, Moment[] moments)
    {
        var next = 0;
        while (next < moments.Length && moments[next].Time <= time) next++;
        if (next == 0) return moments[0].Value;
        if (next == moments.Length) return moments[^1].Value;
        var (from, to) = (moments[next - 1], moments[next]);
        return from.Value + (to.Value - from.Value) * to.Ease.At((time - from.Time) / (to.Time - from.Time));
    }
}
