using System.Globalization;
using Trillium.Engine;
using Trillium.Tracking;

namespace Trillium.Object3D;

/// <summary>How far the player has come in the games on the table. They are counted for themselves, so that the first ones are small whenever
/// somebody finds the table. Levels count from 0.</summary>
public static class TableProgress
{
    static readonly Stored<int> level = new("tableLevel", 0, Fate.Account);
    static readonly Stored<int> startIndex = new("startIndex", 20, Fate.Progress);

    static readonly string[] layouts = ["star", "flower", "pyramid2", "heart", "rectangle", "house", "pyramid", "gift", "valentine_heart_key"];

    /// <summary>Won games that are reported to who brought the player here.</summary>
    static readonly int[] milestones = [15, 20, 30, 40, 50, 80, 100, 120, 150, 200, 220, 250];

    public static int Level { get => level.Value; set => level.Value = Math.Max(0, value); }

    /// <summary>The kind of pieces with which the next game begins. It moves on with each win, so that there is always something new.</summary>
    public static int StartIndex => startIndex.Value;

    /// <summary>As the rules want it: a heap and a layout in turn.</summary>
    public static TableSetup NextGame()
    {
        var (triples, seconds) = (LevelManager.GetObjectCountByLevel(Level), LevelManager.GetTimeByLevel(Level));
        var layout = Level % 2 == 0 ? null : MahjongMapCreator.FindLayout(layouts[Level / 2 % layouts.Length], triples);
        // A layout is seldom just as large as wished for.
        if (layout is not null) seconds *= MahjongMapCreator.GetMaps(layout).Count / 3f / triples;
        return new() { Triples = triples, Layout = layout, Seconds = seconds, Extras = LevelManager.GetExtraObjectTypeByLevel(Level) };
    }

    /// <summary>A game was won with so much time left.</summary>
    public static void OnClear(float secondsLeft)
    {
        var won = Level;
        var triples = LevelManager.GetObjectCountByLevel(won);
        var tracking = TrackingManager.I;
        // The receivers know this name as it is written.
        if (won <= 20 || won is 30 or 40 or 50) tracking.TrackEvent($"CompleteLeve{won}");
        tracking.TrackEvent($"Level{triples}ObjectsComplete", ("Duration", secondsLeft.ToString(CultureInfo.InvariantCulture)));
        Level = won + 1;
        startIndex.Value += triples * 3 / 4;
        tracking.TrackEvent("Clear");
        if (milestones.Contains(Level)) tracking.TrackLimitedEvent($"CompleteLevel_{Level}");
    }
}
