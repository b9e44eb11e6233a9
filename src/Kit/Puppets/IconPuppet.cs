using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>An animated icon that scales to fit its parent. Its part "all" contains the whole icon.</summary>
public class IconPuppet : Puppet
{
    /// <summary>Width and height of an icon's drawing.</summary>
    public const float Side = 128;
    /// <summary>Distance of an icon's lower edge from the top of the drawing.</summary>
    const float Foot = 118;

    public IconPuppet(string name, params Box[] parts) : base(name)
    {
        Anchor = Anchor.Fill;
        Children =
        [
            new Box("all") { Anchor = Anchor.Center, Pivot = new(0.5f, Foot / Side), Y = Foot - Side / 2, Size = new(Side, Side), Children = parts },
        ];
    }

    protected override float UnitSize
    {
        get
        {
            var size = Size + (Anchor.Max - Anchor.Min) * ParentArea.Size;
            return MathF.Max(0.001f, MathF.Min(size.X, size.Y) / Side);
        }
    }

    /// <summary>Creates a part from an element of an SVG file, such as "kit/piggy#tail". The part turns and scales about this point.</summary>
    public static Image Part(string picture, float x, float y)
    {
        var pivot = Anchor.At(x / Side, y / Side);
        return new(picture) { Name = picture[(picture.IndexOf('#') + 1)..], Anchor = pivot, Pivot = pivot.Min, Size = new(Side, Side) };
    }

    /// <summary>Creates an animation that starts with a hop of 0.65 s.</summary>
    public static AnimationClip CreateHopping(string name, float length) => new AnimationClip(name, length)
        .Scale("all", (0, 1, 1), (0.12f, 1.08f, 0.9f), (0.3f, 0.95f, 1.07f), (0.47f, 1.07f, 0.92f), (0.65f, 1, 1))
        .Move("all", (0.12f, 0, 0), (0.3f, 0, -12, Ease.OutQuad), (0.47f, 0, 0, Ease.InQuad));

    /// <summary>Creates a breathing animation to be looped.</summary>
    public static AnimationClip CreateBreathing(string name) =>
        new AnimationClip(name, 2.4f).Scale("all", (0, 1, 1), (1.2f, 1.02f, 0.98f), (2.4f, 1, 1));
}
