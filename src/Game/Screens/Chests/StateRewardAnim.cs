using System.Numerics;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>Shows on the home screen what the player was given: coins fly to their counter, boosters into the play button.</summary>
public sealed class StateRewardAnim : GameState
{
    const float BoosterGap = 0.15f;

    Reward[] rewards = [];

    public override bool Darkens => false;

    /// <summary>Shows them as soon as the popup that gave them has closed.</summary>
    public static void Show(params Reward[] rewards)
    {
        StateManager.I.FindStateByName<StateRewardAnim>("StateRewardAnim").rewards = rewards;
        StateManager.I.LoadPopup("StateRewardAnim");
    }

    public override void OnEnter(bool isAnimated) => base.OnEnter(isAnimated: false);

    public override void OnAppearAfterDismissHigherState()
    {
        if (rewards.Length > 0) Run(Present(rewards));
        rewards = [];
    }

    IEnumerator<Wait> Present(Reward[] given)
    {
        using var shield = StateManager.I.EnableShield();
        List<Routine> flights = [];
        foreach (var reward in given)
            flights.Add(Run(reward.Code == Reward.Coins ? Coins(reward.Quantity) : Booster(reward, BoosterGap * flights.Count)));
        foreach (var flight in flights) yield return flight;
        StateManager.I.ExitPopUp();
    }

    IEnumerator<Wait> Coins(int amount)
    {
        var pouring = StateHome.I.Coins.Pour(amount, DesignSize / 2);
        var text = Overlay.I.Add(new Label($"+{amount}", Look.Title(Look.Honey, 130)) { Y = 700, Alpha = 0, Zoom = 0.2f });
        yield return Wait.Seconds(0.3f);
        text.FadeTo(1, 0.2f);
        yield return text.ScaleTo(1, 0.2f);
        text.FadeTo(0, 1.5f);
        text.MoveBy(new Vector2(0, -150), 1.5f).Then(() => text.Destroy());
        yield return pouring;
    }

    IEnumerator<Wait> Booster(Reward reward, float delay)
    {
        var play = StateHome.I.PlayButton;
        var view = Add(new RewardView(reward) { Y = DesignSize.Y / 2, Zoom = 0 });
        yield return Wait.Seconds(delay);
        Sounds.I.Play("activate_bonus", 0.5f);
        Sparkles.ThrowMany(view);
        yield return view.ScaleTo(2.2f, 0.4f).With(Ease.OutBack);
        yield return view.ScaleTo(2, 0.1f);
        yield return Wait.Seconds(0.3f);
        view.ScaleTo(1, 0.2f).After(0.2f);
        yield return view.FlyTo(play.CanvasArea.Center, 0.4f).With(Ease.InBack);
        view.Destroy();
        VibrateManager.Haptic(IHaptics.Light);
        Sounds.I.Play("Bright Pop 1");
        Sparkles.ThrowMany(play);
        yield return play.Punch(-0.1f, 0.1f);
    }
}
