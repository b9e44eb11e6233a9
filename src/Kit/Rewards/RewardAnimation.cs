using System.Numerics;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Kit;

/// <summary>Rewards on their way to the player: coins pour into their counter, all others fly into the nearest <see cref="RewardTarget"/>,
/// and what finds neither in sight rises and fades.</summary>
static class RewardShow
{
    const float Delay = 0.1f, Gap = 0.1f, PopTime = 0.35f, LookTime = 0.9f;
    const float FlightGap = 0.15f, FlightTime = 0.4f;

    /// <summary>After these seconds the first coins have left the heap, its number counts down, and it goes.</summary>
    const float FountainDelay = 0.11f, LeaveDelay = 0.4f, LeaveTime = 0.3f;

    /// <summary>The first of them is the largest.</summary>
    const float FirstHeight = 598, FirstSize = 2.7f;

    /// <summary>They appear one after the other, their numbers last.</summary>
    /// <param name="from">The point of the canvas out of which they spring, if there is one.</param>
    public static IEnumerator<Wait> Appear(Reward[] rewards, Vector2? from = null)
    {
        using var shield = StateManager.I.EnableShield();
        var ground = GiftGround.Rise(FirstHeight, isAtOnce: !IsInSight());
        yield return Wait.Until(IsInSight);
        var views = rewards.Select((reward, i) => Overlay.I.Add(Place(new(reward), i, rewards.Length))).ToArray();
        var last = Delay + Gap * (views.Length - 1);
        for (var i = 0; i < views.Length; i++)
        {
            var view = views[i];
            view.Appear(Delay + Gap * i, PopTime);
            if (from is { } start)
            {
                var place = view.Position;
                view.CanvasPosition = start;
                view.MoveTo(place, PopTime).With(Ease.OutBack).After(Delay + Gap * i);
            }
            view.Number.Appear(last + PopTime / 2, PopTime);
            Overlay.I.Scope.After(Delay + Gap * i, () =>
            {
                Sounds.I.Play("activate_bonus", 0.5f);
                Sparkles.ThrowMany(view);
            });
        }
        yield return Wait.Seconds(last - Delay + LookTime);
        yield return Wait.For(Fly(views));
        ground?.Sink();
    }

    /// <summary>The first at the top, the others below it in one line, or in two where there are many.</summary>
    static RewardView Place(RewardView view, int index, int count)
    {
        (view.Position, view.Zoom, view.NumberY) = (new(0, FirstHeight), FirstSize, 30);
        if (index == 0) return view;
        var others = count - 1;
        var lines = others > 3 ? 2 : 1;
        var columns = (others + lines - 1) / lines;
        var (line, column) = Math.DivRem(index - 1, columns);
        var inLine = Math.Min(columns, others - line * columns);
        view.Position = new((column - (inLine - 1) / 2f) * (columns == 2 ? 520 : 960f / columns), lines == 1 ? 1015 : 990 + 250 * line);
        view.Zoom = lines == 2 ? 1.4f : columns < 3 ? 2.1f : 1.9f;
        return view;
    }

    /// <summary>They are seen already and leave from there.</summary>
    public static IEnumerator<Wait> Leave(RewardView[] views)
    {
        using var shield = StateManager.I.EnableShield();
        foreach (var view in views) Overlay.I.Add(view, keepPlace: true);
        var ground = IsInSight() ? null : GiftGround.Rise(views[0].CanvasPosition.Y, isAtOnce: true);
        yield return Wait.Until(IsInSight);
        yield return Wait.For(Fly(views));
        ground?.Sink();
    }

    /// <summary>The popup that gave them leaves first.</summary>
    static bool IsInSight() => !StateManager.I.ShowingPopups.Any(popUp => popUp.IsClosing);

    static IEnumerator<Wait> Fly(RewardView[] views)
    {
        List<Routine> flights = [];
        foreach (var view in views)
        {
            flights.Add(Overlay.I.Run(view.Reward.Kind == Rewards.I.Coins ? Pour(view) : Fly(view)));
            yield return Wait.Seconds(FlightGap);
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
            // The small ones come out from behind it, so that its number can be read.
            coins.Scope.AfterReal(FountainDelay, coins.BringToFront);
            coins.Scope.Change(coins.Reward.Quantity, 0, LeaveTime, left => coins.Text = left < 1 ? "" : coins.Reward.Kind.Amount((int)left))
                .After(LeaveDelay);
            yield return coins.ScaleTo(0, 0.2f).With(Ease.InBack).After(LeaveDelay + LeaveTime);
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
