using Trillium.Engine;
using Trillium.MiniGames;

namespace Trillium.Tests;

/// <summary>A minimal mini-game: one door wins and the other loses. Players who continue after a loss can choose again.</summary>
sealed class TwoDoors : MiniGame
{
    readonly Control winningDoor = new("door") { X = -200, Y = 300, Size = new(300, 400) };
    readonly Control losingDoor = new("other door") { X = 200, Y = 300, Size = new(300, 400) };

    bool canChoose;
    Tween? opening;

    public TwoDoors()
    {
        Children = [winningDoor, losingDoor];
        winningDoor.Clicked += () => Choose(isWinning: true);
        losingDoor.Clicked += () => Choose(isWinning: false);
    }

    public override Box CreateControls() => new Label("Which door?") { Size = new(800, 60) };

    public override void Load()
    {
        opening?.Kill();
        canChoose = true;
    }

    public override void ReviveGame() => canChoose = true;

    void Choose(bool isWinning)
    {
        if (!canChoose || IsPaused) return;
        canChoose = false;
        Sounds.PlayLoop("Clock");
        // Wait, so that tests can pause or leave the game before it ends.
        opening = Scope.After(0.4f, () => Delegate.EndGame(isWinning));
    }
}
