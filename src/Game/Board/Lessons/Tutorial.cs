using Trillium.Engine;

namespace Trillium.Board;

/// <summary>A lesson on a running level, written down as what the player is shown and does, one thing after the other.</summary>
public abstract class Tutorial
{
    /// <summary>The sheet lies above the board where there is room, and always so far from what is pointed at.</summary>
    const float HighestSheet = 350, OverBoard = 260, OverTile = 320;

    const float TopOfCanvas = 140, OverDock = 1290;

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
        var aboveAll = Level.Board.Tiles.Min(tile => tile.Y) - OverBoard;
        Canvas.SetTutorialText(text, aboveAll > HighestSheet ? aboveAll : Math.Max(TopOfCanvas, tiles.Min(tile => tile.Y) - OverTile));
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
