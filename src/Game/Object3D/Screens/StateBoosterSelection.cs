using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;

namespace Trillium.Object3D;

/// <summary>Popup in which the player selects boosters for the next 3D game on the table.</summary>
public sealed class StateBoosterSelection : PopUp
{
    readonly BoosterCard[] cards = [.. TimedBooster.All.Select(booster => new BoosterCard(booster))];
    readonly Action startGame;

    /// <param name="title">Title of the game.</param>
    /// <param name="startGame">Starts the game.</param>
    public StateBoosterSelection(string title, Action startGame)
    {
        this.startGame = startGame;
        Children =
        [
            Panel = new Panel(title, Look.Sky)
            {
                // PLAY must not be where the buy button of the shop popup was: a second click there would start the game.
                Y = 836, Size = new(960, 1190), OnClose = Leave,
                Children =
                [
                    new Label("What will you take with you?", Look.Text with { Size = 46 }) { Y = 306 },
                    new Row { Y = 622, Gap = 32, Children = cards },
                    new PushButton("PLAY", Look.Honey) { Y = 1004, Size = new(490, 180), FontSize = 92, OnClick = Play },
                ],
            },
        ];
        Scope.Every(1, Refresh);
    }

    /// <summary>Opens the selection, or starts the game at once if all boosters are still locked.</summary>
    public static void ShowOrStartGame(string title, Action startGame)
    {
        if (TimedBooster.All.All(booster => booster.IsLocked)) startGame();
        else StateManager.I.Open(new StateBoosterSelection(title, startGame));
    }

    /// <summary>The player may have bought boosters in the popup that has closed.</summary>
    public override void OnAppearAfterDismissHigherState() => Refresh();

    public override void OnKeyBack() => Leave();

    void Refresh()
    {
        foreach (var card in cards) card.Refresh();
    }

    /// <summary>Returns to the popup below, or to the home screen if that popup shows the result of a game.</summary>
    void Leave()
    {
        if (Gameplay.I is { IsInGamePlay: true, IsLevelRunning: false }) LevelFlow.I.GoHome();
        else Close();
    }

    void Play()
    {
        BoosterSelection.I.RememberSelection();
        Close();
        startGame();
    }
}
