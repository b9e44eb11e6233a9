using System.Globalization;
using Trillium.Engine;
using Trillium.Tracking;

namespace Trillium.Object3D;

/// <summary>Progress in the 3D games that developers can start. Games are numbered from 0.</summary>
public static class TableProgress
{
    static readonly Stored<int> level = new("tableLevel", 0, StorageScope.Account);
    static readonly Stored<int> startIndex = new("startIndex", 20, StorageScope.LocalProgress);

    static readonly string[] layouts = ["star", "flower", "pyramid2", "heart", "rectangle", "house", "pyramid", "gift", "valentine_heart_key"];

    /// <summary>Numbers of won games after which an event is sent to the attribution service.</summary>
    static readonly int[] milestones = [15, 20, 30, 40, 50, 80, 100, 120, 150, 200, 220, 250];

    public static int Level { get => level.Value; set => level.Value = Math.Max(0, value); }

    /// <summary>Index in the list of unlocked tiles, modulo its length. The next game uses the newest tiles, then those from this index on.</summary>
    public static int StartIndex => startIndex.Value;

    /// <summary>Returns the setup of the next game. Heaps and layouts alternate.</summary>
    public static TableSetup CreateNextSetup()
    {
        var (tripleCount, seconds) = (LevelManager.GetObjectCountByLevel(Level), LevelManager.GetTimeByLevel(Level));
        var layout = Level % 2 == 0 ? null : MahjongMapCreator.FindLayout(layouts[Level / 2 % layouts.Length], tripleCount);
        // Adapt the time, because a layout rarely has exactly the required number of triples.
        if (layout is not null) seconds *= MahjongMapCreator.GetMaps(layout).Count / 3f / tripleCount;
        return new() { Triples = tripleCount, Layout = layout, Seconds = seconds, ObstacleShares = LevelManager.GetExtraObjectTypeByLevel(Level) };
    }

    /// <summary>Counts a won game, and reports it to the analytics.</summary>
    public static void OnClear(float secondsLeft)
    {
        var wonLevel = Level;
        var tripleCount = LevelManager.GetObjectCountByLevel(wonLevel);
        var tracking = TrackingManager.I;
        // Keep the misspelled name: the analytics already contain it.
        if (wonLevel <= 20 || wonLevel is 30 or 40 or 50) tracking.TrackEvent($"CompleteLeve{wonLevel}");
        tracking.TrackEvent($"Level{tripleCount}ObjectsComplete", ("Duration", secondsLeft.ToString(CultureInfo.InvariantCulture)));
        Level = wonLevel + 1;
        startIndex.Value += tripleCount * 3 / 4;
        tracking.TrackEvent("Clear");
        if (milestones.Contains(Level)) tracking.TrackLimitedEvent($"CompleteLevel_{Level}");
    }
}
