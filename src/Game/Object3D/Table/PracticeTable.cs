using Trillium.App;
using Trillium.Engine;

namespace Trillium.Object3D;

/// <summary>A game mode on the 3D table for developers, with tiles that the player has unlocked.</summary>
public sealed class PracticeTable : TableController
{
    const int MaxKinds = 12;

    public override string AnalyticsName => "table";
    public override string Title => $"TABLE {TableProgress.Level + 1}";

    public override void OnWon() => TableProgress.OnClear(Page.Clock.RemainTime);

    protected override TableSetup CreateNextSetup()
    {
        var unlocked = NewPackController.Tiles.Where(tile => tile.CollectionID <= NewPackController.GetTotalPackUnlocked()).ToArray();
        // Begin with the newest tiles, so that each game contains some of them.
        var newest = unlocked.Where(tile => tile.CollectionID == unlocked[^1].CollectionID);
        var rotated = Enumerable.Range(TableProgress.StartIndex, unlocked.Length).Select(i => unlocked[i % unlocked.Length]);
        return TableProgress.CreateNextSetup() with
        {
            PiecePictures = [.. newest.Concat(rotated).Distinct().Take(MaxKinds).Select(tile => Picture.Find(tile.Icon))],
        };
    }
}
