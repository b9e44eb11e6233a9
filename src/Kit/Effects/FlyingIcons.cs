using System.Numerics;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Kit;

/// <summary>Shows earned items, such as coins, as icons that scatter and then fly to a target one after the other.</summary>
public static class FlyingIcons
{
    const int MaxIcons = 10;
    const int MaxScatterOffset = 150;
    const float IconSize = 96;
    const float ScatterTime = 0.3f, FlightDelay = 0.3f, FlightInterval = 0.02f, FlightTime = 0.5f;

    static readonly Template<Image> template = new("flying icon", () => new Image("kit/coin"));

    /// <summary>Flies icons of earned items to a visual. The returned tween lasts until all have arrived.</summary>
    public static Tween Burst(string picture, int count, Vector2 from, Visual to)
    {
        count = Math.Clamp(count, 0, MaxIcons);
        for (var i = 0; i < count; i++) Fly(picture, from, to, FlightDelay + FlightInterval * i);
        return Overlay.I.Scope.After(count == 0 ? 0 : FlightDelay + FlightInterval * (count - 1) + FlightTime, () => { });
    }

    static void Fly(string picture, Vector2 from, Visual to, float delay)
    {
        var icon = Pool.I.Take(template, Overlay.I);
        icon.Picture = Picture.Find(picture);
        icon.Size = icon.Picture.GetSizeWithin(IconSize);
        icon.CanvasPosition = from;
        icon.Rotation = 0;
        icon.TurnBy(360, FlightTime).After(delay);
        var random = icon.Game.Random;
        icon.MoveBy(new(random.Next(-MaxScatterOffset, MaxScatterOffset), random.Next(-MaxScatterOffset, MaxScatterOffset)), ScatterTime);
        icon.FlyTo(to.CanvasArea.Center, FlightTime).With(Ease.InBack).After(delay).Then(() =>
        {
            to.Game.Find<IHaptics>()?.Play(IHaptics.Light);
            Pool.I.Return(icon);
            if (!to.IsAlive) return;
            Sparkles.EmitFew(to);
            to.Punch(new Vector2(0, 0.3f), 0.1f);
        });
    }
}
