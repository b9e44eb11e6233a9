using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>A lesson on a running level, written down as what the player is shown and does, one thing after the other.</summary>
public abstract class Tutorial
{
    /// <summary>How far above the uppermost tiles a sheet stands, and how high it has to stand at least, below the combo bar.</summary>
    const float OverBoard = 114, TopOfCanvas = 400;

    /// <summary>How high a sheet is, and how far a tile reaches up and down.</summary>
    const float SheetHeight = 190, TileReach = 60;

    /// <summary>The hand reaches this far down from the tile that it points at.</summary>
    const float HandLength = 300;

    protected LevelController Level { get; private set; } = null!;
    protected UIGame Page { get; private set; } = null!;
    protected TutorialCanvasController Canvas { get; private set; } = null!;

    public IEnumerator<Wait> Give(LevelController level, UIGame page, TutorialCanvasController canvas)
    {
        (Level, Page, Canvas) = (level, page, canvas);
        return Steps();
    }

    protected abstract IEnumerator<Wait> Steps();

    /// <summary>Leaves only these tiles in the light; no other can be taken.</summary>
    protected void Light(params TileBehavior[] tiles)
    {
        foreach (var tile in Level.Board.Tiles) tile.SetBlockState(!tiles.Contains(tile));
        Level.UpdateStates();
    }

    /// <summary>Asks for all of these tiles, in any order.</summary>
    protected IEnumerator<Wait> Take(string text, params TileBehavior[] tiles)
    {
        Light(tiles);
        Canvas.SetTutorialText(text, FindRoom(tiles));
        foreach (var tile in tiles) tile.Face.Add(new Shine());
        while (tiles.Length > 0)
        {
            Canvas.Hand.Point(PointingHand.FromBelow, tiles);
            yield return Wait.Until(() => Array.Exists(tiles, tile => tile.IsSubmitted));
            foreach (var taken in tiles.Where(tile => tile.IsSubmitted)) taken.Face.Find<Shine>()?.Destroy();
            tiles = [.. tiles.Where(tile => !tile.IsSubmitted)];
        }
        Canvas.Hand.Hide();
    }

    /// <summary>Where a sheet hides the fewest tiles, and none of those that it speaks of. It rather keeps clear of the hand, too.</summary>
    float FindRoom(TileBehavior[] tiles)
    {
        var hand = tiles.Max(tile => tile.Y) + HandLength;
        float[] feet =
        [
            Math.Max(TopOfCanvas, Level.Board.Tiles.Min(tile => tile.Y) - OverBoard),
            TutorialCanvasController.OverDock, TutorialCanvasController.OnDock,
        ];
        return feet.OrderBy(foot => tiles.Any(tile => Hides(foot, tile))).ThenBy(foot => Level.Board.Tiles.Count(tile => Hides(foot, tile)))
            .ThenBy(foot => foot - SheetHeight < hand && foot > hand - HandLength).First();

        static bool Hides(float foot, TileBehavior tile) => tile.Y < foot + TileReach && tile.Y > foot - SheetHeight - TileReach;
    }

    /// <summary>Asks for a booster until it has acted. It costs nothing.</summary>
    protected IEnumerator<Wait> Use(string text, BoosterType booster)
    {
        var bar = Page.Boosters;
        var isUsed = false;
        void OnUsed(BoosterType used) => isUsed |= used == booster;

        Light();
        bar.OnTutorial(booster);
        bar.BoosterUsed += OnUsed;
        try
        {
            while (!isUsed && Level.Boosters.CanUsePU(booster))
            {
                Canvas.SetTutorialText(text, TutorialCanvasController.OverDock);
                Canvas.Hand.Point(PointingHand.FromAbove, bar.GetPanel(booster));
                yield return Wait.Until(() => bar.IsUsingBooster);
                Canvas.Hide();
                yield return Wait.Until(() => isUsed || !bar.IsUsingBooster);
            }
        }
        finally
        {
            bar.BoosterUsed -= OnUsed;
        }
    }
}
