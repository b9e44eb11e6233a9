using Trillium.App;
using Trillium.Engine;

namespace Trillium.Object3D;

/// <summary>The games that the rules foresee, each a little larger than the last: a heap and a layout in turn, with tiles that the player has
/// found.</summary>
public sealed class PracticeTable : TableController
{
    static readonly (string Name, int Layers)[] layouts = [("pyramid2", 3), ("star", 3), ("rectangle", 2), ("flower", 3), ("pyramid", 5), ("heart", 3)];

    public override string ReportedAs => "table";
    public override string Title => $"TABLE {TableProgress.Level + 1}";

    public override void OnWon() => TableProgress.OnClear(Page.Clock.RemainTime);

    protected override TableSetup NextGame()
    {
        var packs = NewPackController.Tiles.Where(tile => tile.CollectionID <= NewPackController.GetTotalPackUnlocked())
            .CountBy(tile => Path.GetFileName(Path.GetDirectoryName(tile.Icon)!));
        ObjectLoader.I.InitPrefab();
        foreach (var (pack, count) in packs) ObjectLoader.I.UpdatePrefabs(pack, count);

        var level = TableProgress.Level;
        var (name, layers) = layouts[level / 2 % layouts.Length];
        return new()
        {
            Triples = LevelManager.GetObjectCountByLevel(level),
            Layout = level % 2 == 0 ? null : new Dictionary<string, string> { ["type"] = name, ["layer"] = $"{layers}", ["row"] = "6", ["column"] = "6" },
            Seconds = LevelManager.GetTimeByLevel(level),
            Extras = LevelManager.GetExtraObjectTypeByLevel(level),
            StartIndex = TableProgress.StartIndex,
        };
    }
}
