using System.Numerics;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Kit;

/// <summary>Animates rewards: coins fly to the visible coin counter, others to the visible <see cref="RewardTarget"/>.</summary>
static class RewardAnimation
{
    const float AppearDelay = 0.1f, AppearInterval = 0.1f, AppearTime = 0.35f, DisplayTime = 0.9f;
    const float FlightInterval = 0.15f, FlightTime = 0.4f;

    /// <summary>In seconds: delay until the heap of coins moves in front of the flying ones, delay until its number counts down, and duration of the
    /// countdown.</summary>
    const float BringToFrontDelay = 0.11f, AmountCountDownDelay = 0.4f, AmountCountDownTime = 0.3f;

    /// <summary>Vertical position and scale of the first reward, which is the largest.</summary>
    const float FirstY = 598, FirstZoom = 2.7f;

    /// <summary>Shows the rewards one after the other, then their amounts, and lets them fly to their targets.</summary>
    /// <param name="from">Point on the canvas where the rewards appear; null for their final positions.</param>
    public static IEnumerator<Wait> Appear(Reward[] rewards, Vector2? from = null)
    {
        using var shield = StateManager.I.EnableShield();
        var background = RewardBackground.TryShow(FirstY, isImmediate: !HasNoClosingPopUp());
        yield return Wait.Until(HasNoClosingPopUp);
        var views = rewards.Select((reward, i) => Overlay.I.Add(Arrange(new(reward), i, rewards.Length))).ToArray();
        var lastDelay = AppearDelay + AppearInterval * (views.Length - 1);
        for (var i = 0; i < views.Length; i++)
        {
            var view = views[i];
            view.Appear(AppearDelay + AppearInterval * i, AppearTime);
            if (from is { } startPoint)
            {
                var finalPosition = view.Position;
                view.CanvasPosition = startPoint;
                view.MoveTo(finalPosition, AppearTime).With(Ease.OutBack).After(AppearDelay + AppearInterval * i);
            }
            view.AmountLabel.Appear(lastDelay + AppearTime / 2, AppearTime);
            Overlay.I.Scope.After(AppearDelay + AppearInterval * i, () =>
            {
                Sounds.I.Play("activate_bonus", 0.5f);
                Sparkles.EmitMany(view);
            });
        }
        yield return Wait.Seconds(lastDelay - AppearDelay + DisplayTime);
        yield return Wait.For(Fly(views));
        background?.Hide();
    }

    /// <summary>Places the first reward at the top and the others below it, in one line or two.</summary>
    static RewardView Arrange(RewardView view, int index, int count)
    {
        (view.Position, view.Zoom, view.AmountY) = (new(0, FirstY), FirstZoom, 30);
        if (index == 0) return view;
        var otherCount = count - 1;
        var lines = otherCount > 3 ? 2 : 1;
        var columns = (otherCount + lines - 1) / lines;
        var (line, column) = Math.DivRem(index - 1, columns);
        var countInLine = Math.Min(columns, otherCount - line * columns);
        view.Position = new((column - (countInLine - 1) / 2f) * (columns == 2 ? 520 : 960f / columns), lines == 1 ? 1015 : 990 + 250 * line);
        view.Zoom = lines == 2 ? 1.4f : columns < 3 ? 2.1f : 1.9f;
        return view;
    }

    /// <summary>Lets rewards that are already visible fly to their targets.</summary>
    public static IEnumerator<Wait> FlyOff(RewardView[] views)
    {
        using var shield = StateManager.I.EnableShield();
        foreach (var view in views) Overlay.I.Add(view, keepTransform: true);
        var background = HasNoClosingPopUp() ? null : RewardBackground.TryShow(views[0].CanvasPosition.Y, isImmediate: true);
        yield return Wait.Until(HasNoClosingPopUp);
        yield return Wait.For(Fly(views));
        background?.Hide();
    }

    /// <summary>Whether no popup is closing. The popup that gave the rewards must disappear before they are shown.</summary>
    static bool HasNoClosingPopUp() => !StateManager.I.ShowingPopups.Any(popUp => popUp.IsClosing);

    static IEnumerator<Wait> Fly(RewardView[] views)
    {
        List<Routine> flights = [];
        foreach (var view in views)
        {
            flights.Add(Overlay.I.Run(view.Reward.Kind == Rewards.I.Coins ? FlyCoins(view) : Fly(view)));
            yield return Wait.Seconds(FlightInterval);
        }
        foreach (var flight in flights) yield return flight;
    }

    static IEnumerator<Wait> FlyCoins(RewardView coinView)
    {
        Rewards.I.PendingCoins -= coinView.Reward.Quantity;
        if (FindVisible<CoinCounter>() is not { } counter) yield return Overlay.I.Run(FadeOut(coinView));
        else
        {
            Sparkles.EmitMany(coinView);
            var flight = counter.FlyIn(coinView.Reward.Quantity, coinView.CanvasPosition);
            // The flying coins are drawn behind the heap, so that its number stays readable.
            coinView.Scope.AfterReal(BringToFrontDelay, coinView.BringToFront);
            coinView.Scope.Change(coinView.Reward.Quantity, 0, AmountCountDownTime, count =>
                coinView.Text = count < 1 ? "" : coinView.Reward.Kind.FormatAmount((int)count))
                .After(AmountCountDownDelay);
            yield return coinView.ScaleTo(0, 0.2f).With(Ease.InBack).After(AmountCountDownDelay + AmountCountDownTime);
            coinView.Destroy();
            yield return flight;
        }
    }

    static IEnumerator<Wait> Fly(RewardView view)
    {
        if (FindVisible<RewardTarget>()?.Visual is not { } target)
        {
            yield return Overlay.I.Run(FadeOut(view));
            yield break;
        }
        view.ScaleTo(0.8f, FlightTime / 2).After(FlightTime / 2);
        yield return view.FlyTo(target.CanvasArea.Center, FlightTime).With(Ease.InBack);
        view.Destroy();
        Game.Current.Find<IHaptics>()?.Play(IHaptics.Light);
        Sounds.I.Play("Bright Pop 1");
        Sparkles.EmitMany(target);
        yield return target.Punch(-0.1f, 0.1f);
    }

    static IEnumerator<Wait> FadeOut(RewardView view)
    {
        view.MoveBy(new(0, -200), 0.8f).With(Ease.InQuad);
        yield return view.FadeTo(0, 0.8f).With(Ease.InQuad);
        view.Destroy();
    }

    /// <summary>Returns the topmost visible node of this type; null if there is none.</summary>
    static T? FindVisible<T>() where T : Node => Game.Current.Root.FindAll<T>()
        .Where(node => node.IsActive && node.FindParent<Canvas>() is { IsShown: true }).MaxBy(Layers.Find);
}
