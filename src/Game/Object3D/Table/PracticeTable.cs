using Trillium.App;

namespace Trillium.Object3D;

/// <summary>The games that the rules foresee, each a little larger than the last: a heap and a layout in turn, with tiles that the player has
/// found.</summary>
public sealed class PracticeTable : TableController
{
    public override string ReportedAs => "table";
    public override string Title => $"TABLE {TableProgress.Level + 1}";

    public override void OnWon() => TableProgress.OnClear(Page.Clock.RemainTime);

    protected override TableSetup NextGame()
    {
        var packs = NewPackController.Tiles.Where(tile => tile.CollectionID <= NewPackController.GetTotalPackUnlocked())
            .CountBy(tile => Path.GetFileName(Path.GetDirectoryName(tile.Icon)!));
        ObjectLoader.I.InitPrefab();
        foreach (var (pack, count) in packs) ObjectLoader.I.UpdatePrefabs(pack, count);
        // What was found last is in every game.
        var newest = packs.Last();
        ObjectLoader.I.UpDateTempPrefabs(newest.Key, newest.Value);
        return TableProgress.NextGame();
    }
}
