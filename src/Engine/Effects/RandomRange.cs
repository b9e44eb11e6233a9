namespace Trillium.Engine;

/// <summary>A range from which random values are drawn.</summary>
public readonly record struct RandomRange(float Min, float Max)
{
    public float Next(Random random) => Min + (Max - Min) * random.NextSingle();

    public static implicit operator RandomRange(float value) => new(value, value);
    public static implicit operator RandomRange((float Min, float Max) bounds) => new(bounds.Min, bounds.Max);
}
