using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Object3D;

/// <summary>How many pieces a level on the table has, for how long, and which of them are covered or linked. The setting "CustomLevel" says so,
/// else the game's own rules. Levels count from 0.</summary>
public static class LevelManager
{
    static Documents ThisRun => Game.Current.Get(() => new Documents());

    /// <summary>In triples: three pieces each.</summary>
    public static int GetObjectCountByLevel(int level) => level <= 0 ? 6 : Ask(level, (rules, number) => rules.GetObjectCountByLevel(number)) ?? 48;

    /// <summary>In seconds. The first level has no end to speak of.</summary>
    public static float GetTimeByLevel(int level) => level <= 0 ? 10000 : Ask(level, (rules, number) => rules.GetTimeByLevel(number)) ?? 600;

    public static IReadOnlyList<ExtraObjectShare> GetExtraObjectTypeByLevel(int level)
    {
        if (level <= 0) return [];
        var rules = ThisRun.Remote?.ExtraObjects ?? ThisRun.BuiltIn.ExtraObjects;
        return rules?.GetExtraObjectTypesByLevel(level + 1) ?? [];
    }

    /// <summary>The first answer above 0.</summary>
    static int? Ask(int level, Func<CustomLevel, int, int> question)
    {
        foreach (var rules in (ReadOnlySpan<LevelRules?>)[ThisRun.Remote, ThisRun.BuiltIn])
            if (rules?.Levels is { } levels && question(levels, level + 1) is > 0 and var answer) return answer;
        return null;
    }

    /// <summary>Each is read once, when it is first asked for.</summary>
    sealed class Documents
    {
        /// <summary>Null as long as the settings are still fetched.</summary>
        public LevelRules? Remote =>
            field ??= FirebaseRemoteConfigMgr.IsFinish ? LevelRules.Read(FirebaseRemoteConfigMgr.CustomLevel, "The setting CustomLevel") : null;

        public LevelRules BuiltIn => field ??= LevelRules.Read(Content.Read("levels/DefaultLevelData.json"), "DefaultLevelData");
    }
}
