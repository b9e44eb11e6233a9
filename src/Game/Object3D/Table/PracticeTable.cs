using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>The games that the rules foresee, each a little larger than the last: a layout and a heap in turn.</summary>
public sealed class PracticeTable : TableController
{
    static readonly (string Name, int Layers)[] layouts = [("pyramid2", 3), ("star", 3), ("rectangle", 2), ("flower", 3), ("pyramid", 5), ("heart", 3)];

    /// <summary>Counted from 0.</summary>
    public int Number { get; set; }

    public override string ReportedAs => "table";
    public override string Title => $"TABLE {Number + 1}";

    public override void OnWon() => Number++;

    protected override TableSetup NextGame()
    {
        var (name, layers) = layouts[Number / 2 % layouts.Length];
        return new()
        {
            Triples = LevelManager.GetObjectCountByLevel(Number),
            Layout = Number % 2 == 0 ? null : new Dictionary<string, string> { ["type"] = name, ["layer"] = $"{layers}", ["row"] = "6", ["column"] = "6" },
            Seconds = LevelManager.GetTimeByLevel(Number),
            Extras = LevelManager.GetExtraObjectTypeByLevel(Number),
        };
    }
}
