using Trillium.Engine;
using Trillium.MiniGames;

namespace Trillium.Tests;

/// <summary>A minimal mini game: one door wins and the other loses. After continuing, the player can choose again.</summary>
sealed class TwoDoors : MiniGame
{
    readonly Control door = new("door") { X = -200, Y = 300, Size = new(300, 400) };
    readonly Control otherDoor = new("other door") { X = 200, Y = 300, Size = new(300, 400) };

    bool isOpen;
    Tween? opening;

    public TwoDoors()
    {
        Children = [door, otherDoor];
        door.Clicked += () => Choose(isRight: true);
        otherDoor.Clicked += () => Choose(isRight: false);
    }

    public override Box CreateControls() => new Label("Which door?") { Size = new(800, 60) };

    public override void Load()
    {
        opening?.Kill();
        isOpen = true;
    }

    public override void ReviveGame() => isOpen = true;

    void Choose(bool isRight)
    {
        if (!isOpen || IsPaused) return;
        isOpen = false;
        Sounds.PlayLoop("Clock");
        // Leaves time to pause the game or to leave it.
        opening = Scope.After(0.4f, () => Delegate.EndGame(isRight));
    }
}
