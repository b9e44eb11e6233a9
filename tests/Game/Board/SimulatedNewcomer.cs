using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

/// <summary>Somebody who has never seen the game: presses the one button that stands out, taps where the hand points, and otherwise takes a tile
/// that goes with those in the dock.</summary>
sealed class Newcomer(Game game)
{
    readonly Hand hand = new(game);

    /// <summary>The words on the buttons pressed.</summary>
    public List<string> Pressed { get; } = [];

    public void PlayUntil(Func<bool> isDone, float atMost)
    {
        var end = game.Clock.Real + atMost;
        while (!isDone())
        {
            Assert.True(game.Clock.Real < end, $"Stuck in level {GameData.GetCurrentLevel() + 1} after {string.Join(", ", Pressed.TakeLast(5))}");
            Act();
            hand.Wait(0.1f);
        }
    }

    /// <summary>One tap, if there is anything to tap on.</summary>
    public void Act()
    {
        if (NextStep() is { } button)
        {
            Pressed.Add(button.Text);
            hand.Tap(button);
        }
        else if (game.Root.Find<PointingHand>() is { IsActive: true, Alpha: > 0.5f } pointing)
            hand.Tap(pointing.CanvasPosition);
        else if (Choose() is { } tile)
            hand.Tap(tile);
    }

    /// <summary>Honey is the next step, leaf agrees. What costs more than there is does not tempt.</summary>
    PushButton? NextStep() => game.Root.FindAll<PushButton>()
        .Where(button => button.Interactable && game.Pointers.At(button.CanvasArea.Center) == button)
        .Where(button => button.Icon != "kit/coin" || int.Parse(button.Text.Replace(" ", "")) <= GameData.GetGem())
        .MinBy(button => Array.IndexOf([Look.Honey, Look.Leaf, Look.Sky, Look.Petal], button.Family));

    static TileBehavior? Choose()
    {
        if (GameController.I.Level is not { IsBusy: false, SubmitIsAllowed: true } level) return null;
        var docked = level.Dock.GetInBoxTiles();
        var free = level.FreeTiles.ToList();
        return free.MaxBy(tile => 3 * docked.Count(tile.IsSameType) + free.Count(tile.IsSameType));
    }
}
