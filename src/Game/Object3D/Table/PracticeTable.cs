using Trillium.App;
using Trillium.Engine;

namespace Trillium.Object3D;

/// <summary>The games that the rules foresee, each a little larger than the last: a heap and a layout in turn, with tiles that the player has
/// found.</summary>
public sealed class PracticeTable : TableController
{
    const int Kinds = 12;

    public override string ReportedAs => "table";
    public override string Title => $"TABLE {TableProgress.Level + 1}";

    public override void OnWon() => TableProgress.OnClear(Page.Clock.RemainTime);

    protected override TableSetup NextGame()
    {
        var found = NewPackController.Tiles.Where(tile => tile.CollectionID <= NewPackController.GetTotalPackUnlocked()).ToArray();
        // What was found last is in every game.
        var newest = found.Where(tile => tile.CollectionID == found[^1].CollectionID);
        var others = Enumerable.Range(TableProgress.StartIndex, found.Length).Select(i => found[i % found.Length]);
        return TableProgress.NextGame() with { Kinds = [.. newest.Concat(others).Distinct().Take(Kinds).Select(tile => Picture.Find(tile.Icon))] };
    }
}
