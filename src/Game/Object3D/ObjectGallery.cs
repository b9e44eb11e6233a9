using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>Pictures and animations of the 3D table that <c>./tool gallery</c> draws for developers.</summary>
static class ObjectGallery
{
    static readonly (string Name, int Layers)[] layoutSizes =
    [
        ("pyramid", 6), ("pyramid2", 6), ("rectangle", 2),
        ("star", 3), ("christmas_tree", 3), ("gift", 3), ("christmas_snow_flake", 3), ("christmas_bell", 3), ("christmas_stocking", 3),
        ("christmas_candy_cane", 3), ("heart", 3), ("christmas_reindeer", 3), ("valentine_cupid_bow", 3), ("valentine_ring", 3), ("flower", 3),
        ("house", 3), ("valentine_heart_key", 3),
    ];

    static readonly TableSetup heapSetup = new() { Triples = 36, Seconds = 165 };
    static readonly TableSetup coverSetup = new() { Triples = 24, ObstacleShares = [new(ExtraObjectType.HiddenObject, 30)] };
    static readonly TableSetup linkedSetup = new() { Triples = 24, ObstacleShares = [new(ExtraObjectType.LinkedObject, 35)] };

    /// <summary>Name and setup of a game for each layout.</summary>
    public static IEnumerable<(string Name, TableSetup Setup)> LayoutSetups => layoutSizes.Select(layout => (layout.Name, new TableSetup
    {
        Layout = new Dictionary<string, string> { ["type"] = layout.Name, ["layer"] = $"{layout.Layers}", ["row"] = "7", ["column"] = "6" },
    }));

    public static void Register(Gallery gallery)
    {
        gallery.Add("table-heap", () => StartAndTake(heapSetup, 4));
        gallery.Add("table-held", HoldPiece);
        gallery.Add("table-covered", () => StartAndTake(coverSetup, 0));
        gallery.Add("table-covered-after", () => TakePieceWithObstacle(coverSetup, 0.75f));
        gallery.Add("table-linked", () => StartAndTake(linkedSetup, 0));
        gallery.Add("table-linked-after", () => TakePieceWithObstacle(linkedSetup, 0.45f));
        gallery.Add("table-frozen", () => UseBooster(BoosterType.Shuffle, 1.5f));
        gallery.Add("table-sold-out", () => UseBooster(BoosterType.Shuffle, 1.8f, isSoldOut: true));
        gallery.Add("table-magnet", () => UseBooster(BoosterType.Hint, 0.5f));
        gallery.Add("table-more-room", () => UseBooster(BoosterType.ExtraBox, 2));
        foreach (var theme in new[] { TableTheme.Winter, TableTheme.Autumn, TableTheme.Easter })
            gallery.Add(theme.PictureName.Replace('/', '-'), () => StartAndTake(heapSetup with { Seconds = 25 }, 2, theme));
        foreach (var (name, setup) in LayoutSetups) gallery.Add($"table-layout-{name.Replace('_', '-')}", () => StartAndTake(setup, 0));
        gallery.Add("table-time-up", RunOutOfTime);
        gallery.AddStrip("table-pour", 4, () => StartGame(heapSetup));
        gallery.AddStrip("table-take", 1.6f, () => TakeThirdPiece(heapSetup));
        gallery.AddStrip("table-win", 3, TakeLastPiece);
    }

    static TableLevel Level => ((FixedTable)Gameplay.I.Mode).Level!;

    static IEnumerator<Wait> StartGame(TableSetup setup, TableTheme? theme = null)
    {
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        Gameplay.I.PlayGame("gallery", 0, Gameplay.I.Add(new FixedTable(setup, theme)));
        yield return Wait.Frame;
    }

    static IEnumerator<Wait> StartAndTake(TableSetup setup, int pieceCount, TableTheme? theme = null)
    {
        yield return Wait.For(StartGame(setup, theme));
        yield return Wait.Until(() => Level is { IsBusy: false, Table.IsMoving: false });
        foreach (var piece in FreePieces.Take(pieceCount).ToList())
        {
            Level.Tap(piece);
            yield return Wait.Seconds(1);
        }
        yield return Wait.Until(() => !Level.Table.IsMoving);
    }

    static IEnumerable<DragableObject> FreePieces => Level.Pieces.Where(piece => !piece.IsCovered);

    static IEnumerator<Wait> TakeThirdPiece(TableSetup setup)
    {
        yield return Wait.For(StartAndTake(setup, 2));
        Level.Tap(FreePieces.MaxBy(piece => piece.Position.Y)!);
    }

    static IEnumerator<Wait> TakePieceWithObstacle(TableSetup setup, float secondsAfterTap)
    {
        yield return Wait.For(StartAndTake(setup, 0));
        Level.Tap(FreePieces.First(piece => piece.ExtraObjects.Count > 0));
        yield return Wait.Seconds(secondsAfterTap);
    }

    static IEnumerator<Wait> HoldPiece()
    {
        yield return Wait.For(StartAndTake(heapSetup, 2));
        Level.Lift(FreePieces.MaxBy(piece => piece.Position.Y)!);
        yield return Wait.Seconds(0.4f);
    }

    static IEnumerator<Wait> UseBooster(BoosterType booster, float secondsAfterClick, bool isSoldOut = false)
    {
        UnlockBoosters();
        yield return Wait.For(StartAndTake(heapSetup, 3));
        if (isSoldOut) booster.Stock.Set(0);
        ((FixedTable)Gameplay.I.Mode).Page.Boosters.GetPanel(booster).Click();
        yield return Wait.Seconds(secondsAfterClick);
    }

    static void UnlockBoosters() => BoardGallery.SkipToLevel(20);

    static IEnumerator<Wait> RunOutOfTime()
    {
        yield return Wait.For(StartAndTake(heapSetup with { Seconds = 3 }, 1));
        yield return Wait.Seconds(5);
    }

    static IEnumerator<Wait> TakeLastPiece()
    {
        yield return Wait.For(StartAndTake(new() { Triples = 2, Seconds = 90 }, 0));
        while (Level.Pieces.Count > 1)
        {
            Level.Tap(FreePieces.First());
            yield return Wait.Seconds(0.8f);
        }
        yield return Wait.Until(() => !Level.Table.IsMoving);
        Level.Tap(Level.Pieces[0]);
    }
}
