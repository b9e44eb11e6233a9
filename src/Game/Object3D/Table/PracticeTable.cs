using Trillium.App;
using Trillium.Engine;

namespace Trillium.Object3D;

/// <summary>Plays the games that the level rules define, each a little larger than the last, with pictures of unlocked tiles.</summary>
public sealed class PracticeTable : TableController
{
    const int Kinds = 12;

    public override string AnalyticsName => "table";
    public override string Title => $"TABLE {TableProgress.Level + 1}";

    public override void OnWon() => TableProgress.OnClear(Page.Clock.RemainTime);

    protected override TableSetup CreateNextSetup()
    {
        var unlocked = NewPackController.Tiles.Where(tile => tile.CollectionID <= NewPackController.GetTotalPackUnlocked()).ToArray();
        // Every game contains the newest tiles.
        var newest = unlocked.Where(tile => tile.CollectionID == unlocked[^1].CollectionID);
        var others = Enumerable.Range(TableProgress.StartIndex, unlocked.Length).Select(i => unlocked[i % unlocked.Length]);
        return TableProgress.CreateNextSetup() with
        {
            Kinds = [.. newest.Concat(others).Distinct().Take(Kinds).Select(tile => Picture.Find(tile.Icon))],
        };
    }
}
