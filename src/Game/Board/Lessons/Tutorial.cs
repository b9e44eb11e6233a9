using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>A lesson during a level, written as a coroutine of steps.</summary>
public abstract class Tutorial
{
    /// <summary>Distance from the text panel's bottom edge to the centre of the top row of tiles, and the minimum Y coordinate of that
    /// edge.</summary>
    const float BoardDistance = 114, MinBottom = 400;

    /// <summary>Approximate height of the text panel, and of half a tile.</summary>
    const float PanelHeight = 190, HalfTileHeight = 60;

    /// <summary>Distance by which the hand extends below the tile that it points at.</summary>
    const float HandLength = 300;

    protected LevelController Level { get; private set; } = null!;
    protected UIGame Page { get; private set; } = null!;
    protected TutorialCanvasController Canvas { get; private set; } = null!;

    public IEnumerator<Wait> Start(LevelController level, UIGame page, TutorialCanvasController canvas)
    {
        (Level, Page, Canvas) = (level, page, canvas);
        return RunSteps();
    }

    /// <summary>Y coordinate of the text panel's bottom edge while the player need not take a tile: on the side of the dock where there are no
    /// tiles.</summary>
    protected float DefaultPanelBottom => Level.Scaler.IsDockOnTop ? BottomAboveBoard : TutorialCanvasController.BottomAboveDock;

    float BottomAboveBoard => Math.Max(MinBottom, Level.Board.Tiles.Min(tile => tile.Y) - BoardDistance);

    protected abstract IEnumerator<Wait> RunSteps();

    /// <summary>Dims and blocks all tiles except for the given ones.</summary>
    protected void Highlight(params TileBehavior[] tiles)
    {
        foreach (var tile in Level.Board.Tiles) tile.SetBlockState(!tiles.Contains(tile));
        Level.UpdateStates();
    }

    /// <summary>Asks the player to take all of the given tiles, in any order, and waits until they are taken.</summary>
    protected IEnumerator<Wait> AskForTiles(string text, params TileBehavior[] tiles)
    {
        Highlight(tiles);
        Canvas.SetTutorialText(text, FindPanelBottom(tiles));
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

    /// <summary>Returns the best Y coordinate for the text panel's bottom edge: the panel hides none of the given tiles, if possible.</summary>
    float FindPanelBottom(TileBehavior[] tiles)
    {
        var handBottom = tiles.Max(tile => tile.Y) + HandLength;
        float[] candidates = [BottomAboveBoard, TutorialCanvasController.BottomAboveDock, TutorialCanvasController.BottomOnDock];
        return candidates.OrderBy(bottom => tiles.Any(tile => Hides(bottom, tile)))
            .ThenBy(bottom => Level.Board.Tiles.Count(tile => Hides(bottom, tile)))
            .ThenBy(bottom => bottom - PanelHeight < handBottom && bottom > handBottom - HandLength).First();

        static bool Hides(float bottom, TileBehavior tile) => tile.Y < bottom + HalfTileHeight && tile.Y > bottom - PanelHeight - HalfTileHeight;
    }

    /// <summary>Asks the player to use a booster, which is free during the lesson.</summary>
    protected IEnumerator<Wait> AskForBooster(string text, BoosterType booster)
    {
        var bar = Page.Boosters;
        var isUsed = false;
        void OnUsed(BoosterType used) => isUsed |= used == booster;

        Highlight();
        bar.OnTutorial(booster);
        bar.BoosterUsed += OnUsed;
        try
        {
            while (!isUsed && Level.Boosters.CanUsePU(booster))
            {
                Canvas.SetTutorialText(text, DefaultPanelBottom);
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
