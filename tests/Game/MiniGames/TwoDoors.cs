using Trillium.Engine;
using Trillium.MiniGames;

namespace Trillium.Tests;

/// <summary>A whole small game: behind one door lies the prize, behind the other nothing. Whoever goes on may choose again.</summary>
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

    public override Box BuildFoot() => new Label("Which door?") { Size = new(800, 60) };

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
        // Meanwhile the player may do something else.
        opening = Scope.After(0.4f, () => Delegate.EndGame(isRight));
    }
}
