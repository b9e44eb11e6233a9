using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

/// <summary>Simulates a new player, who presses the most prominent button, taps where the hand points, or takes a tile.</summary>
sealed class SimulatedNewcomer(Game game)
{
    readonly InputSimulator input = new(game);

    /// <summary>The texts of the buttons pressed so far.</summary>
    public List<string> Pressed { get; } = [];

    public void PlayUntil(Func<bool> isDone, float maxSeconds)
    {
        var end = game.Clock.Real + maxSeconds;
        while (!isDone())
        {
            Assert.True(game.Clock.Real < end, $"Stuck in level {GameData.LevelNumber} after {string.Join(", ", Pressed.TakeLast(5))}");
            TapOnce();
            input.Wait(0.1f);
        }
    }

    /// <summary>Taps once, if there is anything to tap on.</summary>
    public void TapOnce()
    {
        if (FindButton() is { } button)
        {
            Pressed.Add(button.Text);
            input.Tap(button);
        }
        else if (game.Root.Find<PointingHand>() is { IsActive: true, Alpha: > 0.5f } hand)
            input.Tap(hand.CanvasPosition);
        else if (ChooseTile() is { } tile)
            input.Tap(tile);
    }

    /// <summary>Finds the most prominent button by its colour. Skips purchases that the player cannot afford.</summary>
    PushButton? FindButton() => game.Root.FindAll<PushButton>()
        .Where(button => button.Interactable && game.Pointers.HitTest(button.CanvasArea.Center) == button)
        .Where(button => button.Icon != "kit/coin" || int.Parse(button.Text.Replace(",", "")) <= GameData.GetGem())
        .MinBy(button => Array.IndexOf([Look.Honey, Look.Leaf, Look.Sky, Look.Petal], button.Colors));

    static TileBehavior? ChooseTile()
    {
        if (GameController.I.Level is not { IsBusy: false, SubmitIsAllowed: true } level) return null;
        var docked = level.Dock.GetInBoxTiles();
        var free = level.FreeTiles.ToList();
        return free.MaxBy(tile => 3 * docked.Count(tile.IsSameType) + free.Count(tile.IsSameType));
    }
}
