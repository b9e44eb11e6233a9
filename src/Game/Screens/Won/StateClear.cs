using Trillium.Ads;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>The end of a won level: what it brought, and the way on. That leads home when something waits there.</summary>
public sealed class StateClear : PopUp
{
    public const string Id = "Clear";

    /// <summary>Where the animal of the place comes to stand before the card, and when.</summary>
    const float AnimalHeight = 1812, AnimalDelay = 0.5f;

    readonly PackProgress progress;
    readonly Row gains;
    readonly Box allTiles;
    readonly Label waiting;
    readonly WonStars fanfare;
    readonly PushButton next, home;

    public StateClear() => Children =
    [
        new Rays { Y = 378 },
        new Image("effects/glow")
        {
            Name = "sunny ground", Y = AnimalHeight, Size = new(1040, 320), Tint = "#D9FFC0", Alpha = 0.55f, Blend = Blend.Screen,
        },
        new Box { Y = 378, Children = [Petals.Fall()] },
        new CornerFlowers(),
        Panel = new Panel("Level Complete!")
        {
            Y = 990, Size = new(900, 1112),
            Children =
            [
                fanfare = new() { Y = -116 },
                new Row
                {
                    Y = 614, Size = new(740, 808), Upright = true, Spreads = true,
                    Children =
                    [
                        progress = new(),
                        Gameplay.I.Mode.BuildProgress(isWon: true) ?? new Box { Active = false },
                        allTiles = new()
                        {
                            Size = new(700, 310),
                            Children =
                            [
                                new FannedTiles(Tile("strawberry"), Tile("butterfly"), Tile("trillium")) { Pivot = new(0.5f, 0) },
                                new Label("You have found all the tiles!", Look.Text with { Size = 44 })
                                {
                                    Y = 278, Size = new(700, 60), Shrinks = true,
                                },
                            ],
                        },
                        gains = new()
                        {
                            Gap = 20, Shrinks = true,
                            Children = [.. Features.I.Gains.Where(gain => gain is { IsTold: true, OfLastLevel: > 0 })
                                .Select(gain => new GainPlaque(gain.Picture, gain.OfLastLevel))],
                        },
                        waiting = new("", Look.Text with { Size = 40 }) { Size = new(700, 44), Shrinks = true },
                        next = new("NEXT", Look.Honey) { Size = new(530, 194), OnClick = GoOn },
                        home = new("HOME", Look.Honey) { Size = new(530, 176), OnClick = GoHome },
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
        if (Gameplay.I.Mode.Place.Animal is { } animal) Scope.After(AnimalDelay, () => Welcome(animal));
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

    void Welcome(Animal animal) =>
        Add(new AnimalPuppet(animal) { Position = new(540, AnimalHeight), Zoom = 1.3f }).LeapInCheering();

    static Func<float, Box> Tile(string picture) => width =>
        new Image($"tiles/00-garden/{picture}") { Anchor = Anchor.Center, Y = -width * 0.04f, Size = new(width * 0.78f, width * 0.78f) };

    static void GoOn() => Gameplay.I.Mode.Enter(() => InterstitialGate.AfterWin("WinNext", LevelRoad.I.PlayNext));

    static void GoHome() => InterstitialGate.AfterWin("WinHome", LevelRoad.I.GoHome);
}
