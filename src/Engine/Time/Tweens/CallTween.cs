namespace Trillium.Engine;

/// <summary>A call at the end of a delay, or of every round.</summary>
sealed class Call(Action call, float length = 0) : Tween(length)
{
    protected override void Apply(float eased, float share) { }
    protected override void End() => call();
}
