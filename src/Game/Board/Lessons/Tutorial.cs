using Trillium.Engine;

namespace Trillium.Board;

/// <summary>A lesson on a running level, written down as what the player is shown and does, one thing after the other.</summary>
public abstract class Tutorial
{
    /// <summary>Heights at which a sheet may lie: over the board, below the combo bar, before the dock; and how near to it tiles are hidden.</summary>
    const float OverBoard = 260, TopOfCanvas = 330, OverDock = 1300, Reach = 180;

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

    /// <summary>Where a sheet hides the fewest tiles, and neither those that it speaks of nor the hand.</summary>
    float FindRoom(TileBehavior[] tiles)
    {
        var (top, bottom) = (tiles.Min(tile => tile.Y) - Reach, tiles.Max(tile => tile.Y) + HandLength);
        float[] heights = [Math.Max(TopOfCanvas, Level.Board.Tiles.Min(tile => tile.Y) - OverBoard), OverDock - LevelScaler.Lift];
        return heights.OrderBy(y => y > top && y < bottom).ThenBy(y => Level.Board.Tiles.Count(tile => MathF.Abs(tile.Y - y) < Reach)).First();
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
                Canvas.SetTutorialText(text, OverDock - LevelScaler.Lift);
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
