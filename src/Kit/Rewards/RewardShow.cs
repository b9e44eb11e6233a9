using System.Numerics;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Kit;

/// <summary>Rewards on their way to the player: coins pour into their counter, all others fly into the nearest <see cref="RewardTarget"/>,
/// and what finds neither in sight rises and fades.</summary>
static class RewardShow
{
    const float Gap = 0.15f, PopTime = 0.4f, LookTime = 0.3f, FlightTime = 0.4f;
    const float Size = 2;

    /// <summary>They appear about the middle of the screen, one after the other.</summary>
    public static IEnumerator<Wait> Appear(Reward[] rewards)
    {
        using var shield = StateManager.I.EnableShield();
        yield return Wait.Until(IsInSight);
        var views = Array.ConvertAll(rewards, reward => Overlay.I.Add(new RewardView(reward) { Zoom = 0 }));
        for (var i = 0; i < views.Length; i++)
        {
            var view = views[i];
            view.Position = new(0, Canvas.DesignSize.Y / 2);
            view.Position += PlaceInCircle(i, views.Length);
            view.ScaleTo(Size * 1.1f, PopTime).With(Ease.OutBack).After(Gap * i).Then(() => view.ScaleTo(Size, 0.1f));
            Overlay.I.Scope.After(Gap * i, () =>
            {
                Sounds.I.Play("activate_bonus", 0.5f);
                Sparkles.ThrowMany(view);
            });
        }
        yield return Wait.Seconds(PopTime + LookTime + Gap * (views.Length - 1));
        yield return Wait.For(Fly(views));
    }

    /// <summary>They are seen already and leave from there.</summary>
    public static IEnumerator<Wait> Leave(RewardView[] views)
    {
        using var shield = StateManager.I.EnableShield();
        foreach (var view in views) Overlay.I.Add(view, keepPlace: true);
        yield return Wait.Until(IsInSight);
        yield return Wait.For(Fly(views));
    }

    /// <summary>The popup that gave them leaves first.</summary>
    static bool IsInSight() => !StateManager.I.ShowingPopups.Any(popUp => popUp.IsClosing);

    static IEnumerator<Wait> Fly(RewardView[] views)
    {
        List<Routine> flights = [];
        foreach (var view in views)
        {
            flights.Add(Overlay.I.Run(view.Reward.Kind == Rewards.I.Coins ? Pour(view) : Fly(view)));
            yield return Wait.Seconds(Gap);
        }
        foreach (var flight in flights) yield return flight;
    }

    static IEnumerator<Wait> Pour(RewardView coins)
    {
        Rewards.I.CoinsUnderWay -= coins.Reward.Quantity;
        if (InSight<CoinCounter>() is not { } counter) yield return Overlay.I.Run(Fade(coins));
        else
        {
            Sparkles.ThrowMany(coins);
            var pouring = counter.Pour(coins.Reward.Quantity, coins.CanvasPosition);
            yield return coins.ScaleTo(0, 0.3f).With(Ease.InBack).After(0.2f);
            coins.Destroy();
            yield return pouring;
        }
    }

    static IEnumerator<Wait> Fly(RewardView view)
    {
        if (InSight<RewardTarget>()?.Place is not { } target)
        {
            yield return Overlay.I.Run(Fade(view));
            yield break;
        }
        view.ScaleTo(0.8f, FlightTime / 2).After(FlightTime / 2);
        yield return view.FlyTo(target.CanvasArea.Center, FlightTime).With(Ease.InBack);
        view.Destroy();
        Game.Current.Find<IHaptics>()?.Play(IHaptics.Light);
        Sounds.I.Play("Bright Pop 1");
        Sparkles.ThrowMany(target);
        yield return target.Punch(-0.1f, 0.1f);
    }

    static IEnumerator<Wait> Fade(RewardView view)
    {
        view.MoveBy(new(0, -200), 0.8f).With(Ease.InQuad);
        yield return view.FadeTo(0, 0.8f).With(Ease.InQuad);
        view.Destroy();
    }

    /// <summary>One stands in the middle, two side by side, four in a square, any others on a circle from the top.</summary>
    static Vector2 PlaceInCircle(int index, int count)
    {
        if (count == 1) return default;
        var angle = float.DegreesToRadians(count switch { 2 => 90, 4 => 45, _ => 0 } + 360f * index / count);
        return new Vector2(-MathF.Sin(angle), -MathF.Cos(angle)) * (count > 4 ? 330 : 210);
    }

    /// <summary>The one on the uppermost screen that is shown.</summary>
    static T? InSight<T>() where T : Node => Game.Current.Root.FindAll<T>()
        .Where(node => node.IsActive && node.Above<Canvas>() is { IsShown: true }).MaxBy(LayerOf);

    static int LayerOf(Node node)
    {
        var canvas = node.Above<Canvas>();
        while (canvas is { Layer: null }) canvas = canvas.Above<Canvas>();
        return canvas?.Layer ?? 0;
    }
}
