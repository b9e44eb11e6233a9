namespace Trillium.Engine;

/// <summary>Calls a method after a delay, or at the end of every round.</summary>
sealed class CallTween(Action call, float length = 0) : Tween(length)
{
    protected override void Apply(float eased, float progress) { }
    protected override void End() => call();
}
