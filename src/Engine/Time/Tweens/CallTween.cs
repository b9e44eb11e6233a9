namespace Trillium.Engine;

/// <summary>Calls a method once after a delay, or repeatedly at an interval.</summary>
sealed class CallTween(Action call, float length = 0) : Tween(length)
{
    protected override void Apply(float eased, float progress) { }
    protected override void End() => call();
}
