using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>The end of a won level: what it brought, and the way on. That leads home when something waits there.</summary>
public sealed class StateClear : PopUp
{
    public const string Id = "Clear";

    readonly Box joy;
    readonly PackProgress progress;
    readonly Row gains;
    readonly Label allTiles, waiting;
    readonly WonStars fanfare;
    readonly PushButton next, home;

    public StateClear() => Children =
    [
        new Rays { Y = 418 },
        joy = new() { Anchor = Anchor.TopLeft },
        Panel = new Panel("Level Complete!")
        {
            Y = 1068, Size = new(900, 1170),
            Children =
            [
                fanfare = new() { Y = -90 },
                new Row
                {
                    Y = 670, Size = new(740, 930), Upright = true, Spreads = true,
                    Children =
                    [
                        progress = new(),
                        Gameplay.I.Mode.BuildProgress(isWon: true) ?? new Box { Active = false },
                        allTiles = new("You have found\nall the tiles!", Look.Text with { Size = 52 }) { Hugs = true },
                        gains = new()
                        {
                            Gap = 20, Shrinks = true,
                            Children = [.. Features.I.Gains.Where(gain => gain is { IsTold: true, OfLastLevel: > 0 })
                                .Select(gain => new GainPlaque(gain.Picture, gain.OfLastLevel))],
                        },
                        waiting = new("", Look.Text) { Size = new(700, 56), Shrinks = true },
                        next = new("NEXT", Look.Honey) { Size = new(530, 194), OnClick = GoOn },
                        home = new("HOME", Look.Honey) { Size = new(530, 194), OnClick = GoHome },
                    ],
                },
            ],
        },
    ];

    public override void OnEnter(bool isAnimated)
    {
        Sounds.I.Play("LevelComplete", 0.3f);
        base.OnEnter(isAnimated);

        var hasNews = HomePopupSequence.I.AnnounceNews();
        var hasReward = Features.I.All.OfType<HomeChest>().Any(chest => chest.IsFull);
        waiting.Text = hasNews ? "Something new waits for you at home!" : hasReward ? "A full chest waits for you at home!" : "";
        waiting.Active = hasNews || hasReward;
        home.Active = waiting.Active || !Gameplay.I.Mode.HasNext;
        next.Active = !home.Active;
        gains.Active = gains.Children.Count > 0;

        fanfare.Show();
        joy.Add(Petals.Burst()).Position = new(540, 518);
        progress.Active = Gameplay.I.IsOnRoad && NewPackController.HasObjectToUnlock();
        allTiles.Active = Gameplay.I.IsOnRoad && !progress.Active;
        if (!progress.Active) return;
        TakesInput = false;
        progress.Grow(() => TakesInput = true);
    }

    public override void OnKeyBack()
    {
        if (next.Active) GoOn();
        else GoHome();
    }

    static void GoOn() => Gameplay.I.Mode.Enter(() => InterstitialGate.AfterWin("WinNext", LevelRoad.I.PlayNext));

    static void GoHome() => InterstitialGate.AfterWin("WinHome", LevelRoad.I.GoHome);
}
