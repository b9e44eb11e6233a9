namespace Trillium.Engine;

/// <summary>A value that is drawn anew each time, anywhere between two bounds.</summary>
public readonly record struct Between(float Least, float Most)
{
    public float Draw(Random random) => Least + (Most - Least) * random.NextSingle();

    public static implicit operator Between(float value) => new(value, value);
    public static implicit operator Between((float Least, float Most) bounds) => new(bounds.Least, bounds.Most);
}
