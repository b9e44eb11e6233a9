using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>Before a game on the table the player may switch on what it begins with.</summary>
public sealed class StateBoosterSelection : PopUp
{
    readonly BoosterCard[] cards = [.. TimedBooster.All.Select(booster => new BoosterCard(booster))];
    readonly Action begin;

    /// <param name="title">What the game is called.</param>
    /// <param name="begin">Begins it.</param>
    public StateBoosterSelection(string title, Action begin)
    {
        this.begin = begin;
        Children =
        [
            Panel = new Panel(title, Look.Sky)
            {
                // So high that the button which buys a booster does not lie over the one which begins the game.
                Y = 836, Size = new(960, 1190), OnClose = Close,
                Children =
                [
                    new Label("What do you take along?", Look.Text with { Size = 46 }) { Y = 306 },
                    new Row { Y = 622, Gap = 32, Children = cards },
                    new PushButton("PLAY", Look.Honey) { Y = 1004, Size = new(490, 180), LetterSize = 92, OnClick = Play },
                ],
            },
        ];
        Scope.Every(1, Refresh);
    }

    /// <summary>Asks what to begin with, once there is anything to choose from.</summary>
    public static void Ask(string title, Action begin)
    {
        if (TimedBooster.All.All(booster => booster.IsLocked)) begin();
        else StateManager.I.Open(new StateBoosterSelection(title, begin));
    }

    /// <summary>Some may have been bought.</summary>
    public override void OnAppearAfterDismissHigherState() => Refresh();

    void Refresh()
    {
        foreach (var card in cards) card.Refresh();
    }

    void Play()
    {
        BoosterSelection.I.Take();
        Close();
        begin();
    }
}
