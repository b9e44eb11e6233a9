using System.Numerics;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Kit;

/// <summary>What was earned scatters from where it was won and flies home, one after the other.</summary>
public static class FlyingIcons
{
    const int Most = 10;
    const int Scatter = 150;
    const float Size = 96;
    const float ScatterTime = 0.3f, Pause = 0.3f, Gap = 0.02f, FlightTime = 0.5f;

    static readonly Template<Image> template = new("flying icon", () => new Image("kit/coin"));

    /// <summary>Flies as many as were earned, ten at the most, from a point of the canvas.
    /// Answers a tween that ends when the last has arrived.</summary>
    public static Tween Burst(string picture, int count, Vector2 from, Visual to)
    {
        count = Math.Clamp(count, 0, Most);
        for (var i = 0; i < count; i++) Fly(picture, from, to, Pause + Gap * i);
        return Overlay.I.Scope.After(count == 0 ? 0 : Pause + Gap * (count - 1) + FlightTime, () => { });
    }

    static void Fly(string picture, Vector2 from, Visual to, float delay)
    {
        var icon = Pool.I.Take(template, Overlay.I);
        icon.Picture = Picture.Find(picture);
        icon.Size = icon.Picture.SizeFor(Size);
        icon.CanvasPosition = from;
        icon.Rotation = 0;
        icon.TurnBy(360, FlightTime).After(delay);
        var random = icon.Game.Random;
        icon.MoveBy(new(random.Next(-Scatter, Scatter), random.Next(-Scatter, Scatter)), ScatterTime);
        icon.FlyTo(to.CanvasArea.Center, FlightTime).With(Ease.InBack).After(delay).Then(() =>
        {
            to.Game.Find<IHaptics>()?.Play(IHaptics.Light);
            Pool.I.GiveBack(icon);
            if (!to.IsAlive) return;
            Sparkles.ThrowFew(to);
            to.Punch(new Vector2(0, 0.3f), 0.1f);
        });
    }
}
