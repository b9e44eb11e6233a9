using System.Numerics;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Kit;

/// <summary>Rewards on their way to the player: coins pour into their counter, all others grow in the middle and fly into the nearest
/// <see cref="RewardTarget"/>.</summary>
sealed class RewardShow(Reward[] rewards)
{
    const float Gap = 0.15f;

    public IEnumerator<Wait> Play()
    {
        using var shield = StateManager.I.EnableShield();
        // The popup that gave them leaves first.
        yield return Wait.Until(() => !StateManager.I.ShowingPopups.Any(popUp => popUp.IsClosing));
        List<Routine> flights = [];
        foreach (var reward in rewards)
            flights.Add(Overlay.I.Run(reward.Kind == Rewards.I.Coins ? Coins(reward) : Other(reward, Gap * flights.Count)));
        foreach (var flight in flights) yield return flight;
    }

    static IEnumerator<Wait> Coins(Reward reward)
    {
        Rewards.I.CoinsUnderWay -= reward.Quantity;
        var pouring = InSight<CoinCounter>()?.Pour(reward.Quantity, Canvas.DesignSize / 2);
        var text = Overlay.I.Add(new Label(reward.Amount, Look.Title(Look.Honey, 130)) { Y = 700, Alpha = 0, Zoom = 0.2f });
        yield return Wait.Seconds(0.3f);
        text.FadeTo(1, 0.2f);
        yield return text.ScaleTo(1, 0.2f);
        text.FadeTo(0, 1.5f);
        text.MoveBy(new Vector2(0, -150), 1.5f).Then(() => text.Destroy());
        if (pouring is not null) yield return pouring;
    }

    static IEnumerator<Wait> Other(Reward reward, float delay)
    {
        var view = Overlay.I.Add(new RewardView(reward) { Y = Canvas.DesignSize.Y / 2, Zoom = 0 });
        yield return Wait.Seconds(delay);
        Sounds.I.Play("activate_bonus", 0.5f);
        Sparkles.ThrowMany(view);
        yield return view.ScaleTo(2.2f, 0.4f).With(Ease.OutBack);
        yield return view.ScaleTo(2, 0.1f);
        yield return Wait.Seconds(0.3f);
        if (InSight<RewardTarget>()?.Place is not { } target)
        {
            yield return view.FadeTo(0, 0.3f);
            view.Destroy();
            yield break;
        }
        view.ScaleTo(1, 0.2f).After(0.2f);
        yield return view.FlyTo(target.CanvasArea.Center, 0.4f).With(Ease.InBack);
        view.Destroy();
        Game.Current.Find<IHaptics>()?.Play(IHaptics.Light);
        Sounds.I.Play("Bright Pop 1");
        Sparkles.ThrowMany(target);
        yield return target.Punch(-0.1f, 0.1f);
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
