using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>The table with its pieces in their notable moments.</summary>
static class ObjectPictures
{
    static readonly (string Name, int Layers)[] layouts =
    [
        ("pyramid", 6), ("pyramid2", 6), ("rectangle", 2),
        ("star", 3), ("christmas_tree", 3), ("gift", 3), ("christmas_snow_flake", 3), ("christmas_bell", 3), ("christmas_stocking", 3),
        ("christmas_candy_cane", 3), ("heart", 3), ("christmas_reindeer", 3), ("valentine_cupid_bow", 3), ("valentine_ring", 3), ("flower", 3),
        ("house", 3), ("valentine_heart_key", 3),
    ];

    static readonly TableSetup heap = new() { Triples = 36, Seconds = 165 };
    static readonly TableSetup covered = new() { Triples = 24, Extras = [new(ExtraObjectType.HiddenObject, 30)] };
    static readonly TableSetup linked = new() { Triples = 24, Extras = [new(ExtraObjectType.LinkedObject, 35)] };

    /// <summary>Every layout, as large as games use it.</summary>
    public static IEnumerable<(string Name, TableSetup Setup)> Layouts => layouts.Select(layout => (layout.Name, new TableSetup
    {
        Layout = new Dictionary<string, string> { ["type"] = layout.Name, ["layer"] = $"{layout.Layers}", ["row"] = "7", ["column"] = "6" },
    }));

    public static void Register(Gallery gallery)
    {
        gallery.Add("table-heap", () => Take(heap, 4));
        gallery.Add("table-held", Hold);
        gallery.Add("table-covered", () => Take(covered, 0));
        gallery.Add("table-covered-after", () => TakeExtra(covered, 0.75f));
        gallery.Add("table-linked", () => Take(linked, 0));
        gallery.Add("table-linked-after", () => TakeExtra(linked, 0.45f));
        gallery.Add("table-frozen", () => UseBooster(BoosterType.Shuffle, 1.5f));
        gallery.Add("table-magnet", () => UseBooster(BoosterType.Hint, 0.5f));
        gallery.Add("table-more-room", () => UseBooster(BoosterType.ExtraBox, 2));
        foreach (var theme in new[] { TableTheme.Winter, TableTheme.Autumn, TableTheme.Easter })
            gallery.Add(theme.Picture.Replace('/', '-'), () => Take(heap with { Theme = theme, Seconds = 25 }, 2));
        foreach (var (name, setup) in Layouts) gallery.Add($"table-layout-{name.Replace('_', '-')}", () => Take(setup, 0));
        gallery.Add("table-time-up", LetTimePass);
        gallery.AddStrip("table-pour", 4, () => Lay(heap));
        gallery.AddStrip("table-take", 1.6f, () => TakeAnother(heap));
        gallery.AddStrip("table-win", 3, TakeLast);
    }

    static TableLevel Level => ((FixedTable)Gameplay.I.Mode).Level!;

    static IEnumerator<Wait> Lay(TableSetup setup)
    {
        StateManager.I.Begin("Game", enters: true);
        Gameplay.I.PlayGame("gallery", 0, Gameplay.I.Add(new FixedTable(setup)));
        yield return Wait.Frame;
    }

    static IEnumerator<Wait> Take(TableSetup setup, int count)
    {
        yield return Wait.For(Lay(setup));
        yield return Wait.Until(() => Level is { IsBusy: false, Table.IsMoving: false });
        foreach (var piece in Free.Take(count).ToList())
        {
            Level.Tap(piece);
            yield return Wait.Seconds(1);
        }
        yield return Wait.Until(() => !Level.Table.IsMoving);
    }

    static IEnumerable<DragableObject> Free => Level.Pieces.Where(piece => !piece.IsCovered);

    static IEnumerator<Wait> TakeAnother(TableSetup setup)
    {
        yield return Wait.For(Take(setup, 2));
        Level.Tap(Free.MaxBy(piece => piece.Place.Y)!);
    }

    static IEnumerator<Wait> TakeExtra(TableSetup setup, float seconds)
    {
        yield return Wait.For(Take(setup, 0));
        Level.Tap(Free.First(piece => piece.ExtraObjects.Count > 0));
        yield return Wait.Seconds(seconds);
    }

    static IEnumerator<Wait> Hold()
    {
        yield return Wait.For(Take(heap, 2));
        Level.Lift(Free.MaxBy(piece => piece.Place.Y)!);
        yield return Wait.Seconds(0.4f);
    }

    static IEnumerator<Wait> UseBooster(BoosterType booster, float seconds)
    {
        GameReach();
        yield return Wait.For(Take(heap, 3));
        ((FixedTable)Gameplay.I.Mode).Page.Boosters.GetPanel(booster).Click();
        yield return Wait.Seconds(seconds);
    }

    /// <summary>As far as all boosters are open.</summary>
    static void GameReach() => BoardPictures.Reach(20);

    static IEnumerator<Wait> LetTimePass()
    {
        yield return Wait.For(Take(heap with { Seconds = 3 }, 1));
        yield return Wait.Seconds(5);
    }

    static IEnumerator<Wait> TakeLast()
    {
        yield return Wait.For(Take(new() { Triples = 2, Seconds = 90 }, 0));
        while (Level.Pieces.Count > 1)
        {
            Level.Tap(Free.First());
            yield return Wait.Seconds(0.8f);
        }
        yield return Wait.Until(() => !Level.Table.IsMoving);
        Level.Tap(Level.Pieces[0]);
    }
}
