using Trillium.Ads;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Popup with the summary of a won level: gains, progress, and a button to the next level or to the home screen.</summary>
public sealed class StateClear : PopUp
{
    public const string Id = "Clear";

    /// <summary>Vertical position of the animal, and seconds until the animal appears.</summary>
    const float AnimalY = 1812, AnimalDelay = 0.5f;

    readonly PackProgress progress;
    readonly Row gains;
    readonly Box allTilesBox;
    readonly Label homeHint;
    readonly WonStars stars;
    readonly PushButton nextButton, homeButton;
    /// <summary>Whether this win has unlocked a new feature.</summary>
    bool hasAnnouncement;

    public StateClear() => Children =
    [
        new Rays { Y = 378 },
        new Image("effects/glow")
        {
            Name = "sunny ground", Y = AnimalY, Size = new(1040, 320), Tint = "#D9FFC0", Alpha = 0.55f, Blend = Blend.Screen,
        },
        new Box { Y = 378, Children = [Confetti.Fall()] },
        new CornerFlowers(),
        Panel = new Panel(Gameplay.I.IsMainMode ? "Level Complete!" : "You Win!")
        {
            Y = 990, Size = new(900, 1112),
            Children =
            [
                stars = new() { Y = -116 },
                new Row
                {
                    Y = 614, Size = new(740, 808), IsVertical = true, DistributesEvenly = true,
                    Children =
                    [
                        progress = new(),
                        Gameplay.I.Mode.BuildProgress(isWon: true) ?? new Box { Active = false },
                        allTilesBox = new()
                        {
                            Size = new(700, 310),
                            Children =
                            [
                                new FannedTiles(CreateFace("strawberry"), CreateFace("butterfly"), CreateFace("trillium")) { Pivot = new(0.5f, 0) },
                                new Label("You have unlocked every tile!", Look.Text with { Size = 44 })
                                {
                                    Y = 278, Size = new(700, 60), ShrinksToFit = true,
                                },
                            ],
                        },
                        gains = new()
                        {
                            Gap = 20, ShrinksToFit = true,
                            Children = [.. Features.I.LevelGains.Where(gain => gain is { IsShownAfterWin: true, FromLastLevel: > 0 })
                                .Select(gain => new GainPlaque(gain.Picture, gain.FromLastLevel))],
                        },
                        homeHint = new("", Look.Text with { Size = 40 }) { Size = new(700, 44), ShrinksToFit = true },
                        nextButton = new("NEXT", Look.Honey) { Size = new(530, 194), OnClick = PlayNext },
                        homeButton = new("HOME", Look.Honey) { Size = new(530, 176), OnClick = GoHome },
                    ],
                },
            ],
        },
    ];

    public override void OnEnter(bool isAnimated)
    {
        Sounds.I.Play("LevelComplete", 0.3f);
        base.OnEnter(isAnimated);

        hasAnnouncement = HomePopupSequence.I.AnnounceNext();
        UpdateButtons();
        Scope.Every(1, UpdateButtons);
        gains.Active = gains.Children.Count > 0;

        stars.Show();
        // In the main mode, the win has already raised the player's level.
        var place = Gameplay.I.IsMainMode ? Places.I.FindForLevel(Gameplay.I.Level - 1) : Gameplay.I.Mode.Place;
        if (place.Animal is { } animal) Scope.After(AnimalDelay, () => ShowAnimal(animal));
        progress.Active = Gameplay.I.IsMainMode && NewPackController.HasObjectToUnlock();
        allTilesBox.Active = Gameplay.I.IsMainMode && !progress.Active;
        if (!progress.Active) return;
        AcceptsInput = false;
        progress.AnimateLastLevel(() => AcceptsInput = true);
    }

    public override void OnKeyBack()
    {
        if (nextButton.Active) PlayNext();
        else GoHome();
    }

    /// <summary>Shows one of the two buttons. While the popup is open, a race or the day may end, and the next level may become
    /// unavailable.</summary>
    void UpdateButtons()
    {
        homeHint.Text = hasAnnouncement ? "Something new awaits you at home!" : Features.I.ReasonToGoHome ?? "";
        homeHint.Active = homeHint.Text.Length > 0;
        homeButton.Active = homeHint.Active || !Gameplay.I.Mode.HasNextLevel;
        nextButton.Active = !homeButton.Active;
    }

    void ShowAnimal(Animal animal) => Add(new AnimalPuppet(animal) { Position = new(540, AnimalY), Zoom = 1.3f }).LeapInCheering();

    static Func<float, Box> CreateFace(string picture) => width =>
        new Image($"tiles/00-garden/{picture}") { Anchor = Anchor.Center, Y = -width * 0.04f, Size = new(width * 0.78f, width * 0.78f) };

    /// <summary>Updates the buttons first: a new day may have begun while the computer slept, and its reward would be missed.</summary>
    void PlayNext()
    {
        UpdateButtons();
        if (nextButton.Active) Gameplay.I.Mode.Enter(() => InterstitialGate.ShowAfterWins("WinNext", LevelFlow.I.PlayNext));
    }

    static void GoHome() => InterstitialGate.ShowAfterWins("WinHome", LevelFlow.I.GoHome);
}
