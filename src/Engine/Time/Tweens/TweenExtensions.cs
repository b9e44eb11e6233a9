using System.Numerics;

namespace Trillium.Engine;

/// <summary>The changes that everything on a canvas can go through. Each starts by itself and ends with what it moves.</summary>
public static class Moves
{
    public static Tween MoveTo(this Visual visual, Vector2 to, float seconds) =>
        visual.Change(v => v.Position, (v, value) => v.Position = value, to, seconds, Mix.Vectors);

    public static Tween MoveBy(this Visual visual, Vector2 way, float seconds) => visual.Scope.Add(new Change<Visual, Vector2>(
        visual, v => v.Position, (v, value) => v.Position = value, start => start + way, seconds, Mix.Vectors));

    public static Tween MoveXTo(this Visual visual, float to, float seconds) =>
        visual.Change(v => v.X, (v, value) => v.X = value, to, seconds, Mix.Floats);

    public static Tween MoveYTo(this Visual visual, float to, float seconds) =>
        visual.Change(v => v.Y, (v, value) => v.Y = value, to, seconds, Mix.Floats);

    /// <summary>To a point of the canvas, wherever its parent stands.</summary>
    public static Tween FlyTo(this Visual visual, Vector2 canvasPoint, float seconds) =>
        visual.Change(v => v.CanvasPosition, (v, value) => v.CanvasPosition = value, canvasPoint, seconds, Mix.Vectors);

    /// <summary>Smoothly through points of the canvas, at an even speed before the ease.</summary>
    public static Tween FlyAlong(this Visual visual, float seconds, params ReadOnlySpan<Vector2> points) =>
        visual.Scope.Add(new Flight(visual, [.. points], seconds));

    public static Tween ScaleTo(this Visual visual, float to, float seconds) => visual.ScaleTo(new Vector2(to), seconds);

    public static Tween ScaleTo(this Visual visual, Vector2 to, float seconds) =>
        visual.Change(v => v.Scale, (v, value) => v.Scale = value, to, seconds, Mix.Vectors);

    /// <summary>To an angle in degrees, the way the numbers say: from 0 to 720 is two turns.</summary>
    public static Tween TurnTo(this Visual visual, float to, float seconds) =>
        visual.Change(v => v.Rotation, (v, value) => v.Rotation = value, to, seconds, Mix.Floats);

    public static Tween TurnBy(this Visual visual, float angle, float seconds) => visual.Scope.Add(new Change<Visual, float>(
        visual, v => v.Rotation, (v, value) => v.Rotation = value, start => start + angle, seconds, Mix.Floats));

    public static Tween FadeTo(this Visual visual, float to, float seconds) =>
        visual.Change(v => v.Alpha, (v, value) => v.Alpha = value, to, seconds, Mix.Floats);

    public static Tween TintTo(this Visual visual, Color to, float seconds) =>
        visual.Change(v => v.Tint, (v, value) => v.Tint = value, to, seconds, Mix.Colors).With(Ease.Linear);

    /// <summary>Changes the light on it and on all below it.</summary>
    public static Tween LightTo(this Visual visual, Color to, float seconds) =>
        visual.Change(v => v.Light, (v, value) => v.Light = value, to, seconds, Mix.Colors).With(Ease.Linear);

    /// <summary>Swells by an amount and swings back to its size in ever smaller strokes, about <paramref name="vibrato"/> a second.</summary>
    public static Tween Punch(this Visual visual, Vector2 amount, float seconds, int vibrato = 10)
    {
        // While the last one still swings, the size it stands at is not its own.
        visual.Game.Tweens.Find<Punch>(visual)?.Complete();
        return visual.Scope.Add(new Punch(visual, amount, seconds, vibrato));
    }

    public static Tween Punch(this Visual visual, float amount, float seconds, int vibrato = 10) =>
        visual.Punch(new Vector2(amount), seconds, vibrato);

    /// <summary>An arc to a position of its parent, this high at its middle.</summary>
    public static Tween JumpTo(this Visual visual, Vector2 to, float height, float seconds) =>
        visual.Scope.Add(new Jump(visual, to, height, seconds));

    /// <summary>A time line that belongs to this node.</summary>
    public static Sequence Sequence(this Node node) => node.Scope.Add(new Sequence { Target = node });

    public static void KillTweens(this Node node) => node.Game.Tweens.Kill(node);

    public static void CompleteTweens(this Node node) => node.Game.Tweens.Complete(node);

    static Tween Change<TNode, T>(this TNode node, Func<TNode, T> read, Action<TNode, T> write, T to, float seconds, Func<T, T, float, T> mix)
        where TNode : Node => node.Scope.Add(new Change<TNode, T>(node, read, write, to, seconds, mix));
}
