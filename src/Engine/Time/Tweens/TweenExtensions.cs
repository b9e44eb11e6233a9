using System.Numerics;

namespace Trillium.Engine;

/// <summary>Creates the tweens of visuals. Each starts by itself unless it is added to a sequence, and ends when its target is destroyed.</summary>
public static class TweenExtensions
{
    public static Tween MoveTo(this Visual visual, Vector2 to, float seconds) =>
        visual.Change(v => v.Position, (v, value) => v.Position = value, to, seconds, Interpolation.Vectors);

    public static Tween MoveBy(this Visual visual, Vector2 offset, float seconds) => visual.Scope.Add(new PropertyTween<Visual, Vector2>(
        visual, v => v.Position, (v, value) => v.Position = value, start => start + offset, seconds, Interpolation.Vectors));

    public static Tween MoveXTo(this Visual visual, float to, float seconds) =>
        visual.Change(v => v.X, (v, value) => v.X = value, to, seconds, Interpolation.Floats);

    public static Tween MoveYTo(this Visual visual, float to, float seconds) =>
        visual.Change(v => v.Y, (v, value) => v.Y = value, to, seconds, Interpolation.Floats);

    /// <summary>Moves it to a point of the canvas, independent of its parent.</summary>
    public static Tween FlyTo(this Visual visual, Vector2 canvasPoint, float seconds) =>
        visual.Change(v => v.CanvasPosition, (v, value) => v.CanvasPosition = value, canvasPoint, seconds, Interpolation.Vectors);

    /// <summary>Moves it along a smooth curve through points of the canvas. With <see cref="Ease.Linear"/>, its speed is constant.</summary>
    public static Tween FlyAlong(this Visual visual, float seconds, params ReadOnlySpan<Vector2> points) =>
        visual.Scope.Add(new PathTween(visual, [.. points], seconds));

    public static Tween ScaleTo(this Visual visual, float to, float seconds) => visual.ScaleTo(new Vector2(to), seconds);

    public static Tween ScaleTo(this Visual visual, Vector2 to, float seconds) =>
        visual.Change(v => v.Scale, (v, value) => v.Scale = value, to, seconds, Interpolation.Vectors);

    /// <summary>Turns it to an angle in degrees. From 0 to 720 it makes two turns.</summary>
    public static Tween TurnTo(this Visual visual, float to, float seconds) =>
        visual.Change(v => v.Rotation, (v, value) => v.Rotation = value, to, seconds, Interpolation.Floats);

    public static Tween TurnBy(this Visual visual, float angle, float seconds) => visual.Scope.Add(new PropertyTween<Visual, float>(
        visual, v => v.Rotation, (v, value) => v.Rotation = value, start => start + angle, seconds, Interpolation.Floats));

    public static Tween FadeTo(this Visual visual, float to, float seconds) =>
        visual.Change(v => v.Alpha, (v, value) => v.Alpha = value, to, seconds, Interpolation.Floats);

    public static Tween TintTo(this Visual visual, Color to, float seconds) =>
        visual.Change(v => v.Tint, (v, value) => v.Tint = value, to, seconds, Interpolation.Colors).With(Ease.Linear);

    /// <summary>Changes <see cref="Visual.Light"/>, which affects its children, too.</summary>
    public static Tween LightTo(this Visual visual, Color to, float seconds) =>
        visual.Change(v => v.Light, (v, value) => v.Light = value, to, seconds, Interpolation.Colors).With(Ease.Linear);

    /// <summary>Swings its scale around the original one in ever smaller strokes, starting with <paramref name="scaleChange"/>.</summary>
    public static Tween Punch(this Visual visual, Vector2 scaleChange, float seconds, int strokesPerSecond = 10)
    {
        // Complete a previous punch first: until then, the current size is not the original one.
        visual.Game.Tweens.Find<PunchTween>(visual)?.Complete();
        return visual.Scope.Add(new PunchTween(visual, scaleChange, seconds, strokesPerSecond));
    }

    public static Tween Punch(this Visual visual, float scaleChange, float seconds, int strokesPerSecond = 10) =>
        visual.Punch(new Vector2(scaleChange), seconds, strokesPerSecond);

    /// <summary>Moves it in an arc of this height to a position in its parent.</summary>
    public static Tween JumpTo(this Visual visual, Vector2 to, float height, float seconds) =>
        visual.Scope.Add(new JumpTween(visual, to, height, seconds));

    /// <summary>Creates a sequence of tweens that belongs to this node.</summary>
    public static Sequence Sequence(this Node node) => node.Scope.Add(new Sequence { Target = node });

    public static void KillTweens(this Node node) => node.Game.Tweens.Kill(node);

    public static void CompleteTweens(this Node node) => node.Game.Tweens.Complete(node);

    static Tween Change<TNode, T>(this TNode node, Func<TNode, T> getValue, Action<TNode, T> setValue, T to, float seconds,
        Func<T, T, float, T> interpolate)
        where TNode : Node => node.Scope.Add(new PropertyTween<TNode, T>(node, getValue, setValue, to, seconds, interpolate));
}
