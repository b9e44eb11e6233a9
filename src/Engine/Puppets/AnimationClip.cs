using System.Numerics;

namespace Trillium.Engine;

/// <summary>An animation for the parts of a <see cref="Puppet"/>, defined by keyframes: <c>new AnimationClip("hop", 0.6f).Move("box", (0, 0, 0),
/// (0.3f, 0, -20), (0.6f, 0, 0)).Turn("lid", (0.2f, 0), (0.3f, -15), (0.5f, 0))</c>. Values are relative to the part's rest pose.</summary>
public sealed class AnimationClip(string name, float length)
{
    readonly List<Motion> motions = [];

    enum Kind : byte { Move, Turn, Scale, Fade }

    readonly record struct Motion(string Part, Kind Kind, Keyframe[] Keyframes);

    public string Name { get; } = name;
    /// <summary>In seconds.</summary>
    public float Length { get; } = length;

    public AnimationClip Move(string part, params Keyframe[] keyframes) => Add(part, Kind.Move, keyframes);
    public AnimationClip Turn(string part, params Keyframe[] keyframes) => Add(part, Kind.Turn, keyframes);
    public AnimationClip Scale(string part, params Keyframe[] keyframes) => Add(part, Kind.Scale, keyframes);
    public AnimationClip Fade(string part, params Keyframe[] keyframes) => Add(part, Kind.Fade, keyframes);

    /// <summary>Returns the part that each motion moves, or null for each part that the puppet does not have.</summary>
    internal Puppet.Part?[] FindParts(Dictionary<string, Puppet.Part> parts) => [.. motions.Select(motion => parts.GetValueOrDefault(motion.Part))];

    /// <param name="parts">The result of <see cref="FindParts"/>.</param>
    internal void Apply(float time, Puppet.Part?[] parts)
    {
        for (var i = 0; i < parts.Length; i++)
        {
            if (parts[i] is not { } part) continue;
            var value = Interpolate(time, motions[i].Keyframes);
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

    AnimationClip Add(string part, Kind kind, Keyframe[] keyframes)
    {
        motions.Add(new(part, kind, keyframes));
        return this;
    }

    static Vector2 Interpolate(float time, Keyframe[] keyframes)
    {
        var next = 0;
        while (next < keyframes.Length && keyframes[next].Time <= time) next++;
        if (next == 0) return keyframes[0].Value;
        if (next == keyframes.Length) return keyframes[^1].Value;
        var (from, to) = (keyframes[next - 1], keyframes[next]);
        return from.Value + (to.Value - from.Value) * to.Ease.At((time - from.Time) / (to.Time - from.Time));
    }
}
