using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Object3D;

/// <summary>Number of triples, time limit and obstacles of the practice games on the 3D table. Levels count from 0.</summary>
public static class LevelManager
{
    static RuleSources Sources => Game.Current.Get(() => new RuleSources());

    /// <summary>Returns the number of triples for a level.</summary>
    public static int GetObjectCountByLevel(int levelIndex) =>
        levelIndex <= 0 ? 6 : FindPositive(levelIndex, (rules, number) => rules.GetObjectCountByLevel(number)) ?? 48;

    /// <summary>Returns the time for a level in seconds.</summary>
    public static float GetTimeByLevel(int levelIndex) =>
        levelIndex <= 0 ? 10000 : FindPositive(levelIndex, (rules, number) => rules.GetTimeByLevel(number)) ?? 600;

    /// <summary>Returns the percentages of pieces with each kind of obstacle.</summary>
    public static IReadOnlyList<ExtraObjectShare> GetExtraObjectTypeByLevel(int levelIndex)
    {
        if (levelIndex <= 0) return [];
        var rules = Sources.Remote?.ExtraObjects ?? Sources.BuiltIn.ExtraObjects;
        return rules?.GetExtraObjectTypesByLevel(levelIndex + 1) ?? [];
    }

    /// <summary>Returns the value from the remote rules if it is above 0, else from the built-in rules. Null if neither value is above 0.</summary>
    static int? FindPositive(int levelIndex, Func<CustomLevel, int, int> getValue)
    {
        foreach (var rules in (ReadOnlySpan<LevelRules?>)[Sources.Remote, Sources.BuiltIn])
            if (rules?.Levels is { } levelRule && getValue(levelRule, levelIndex + 1) is > 0 and var value) return value;
        return null;
    }

    /// <summary>The remote and the built-in rules, parsed on first use.</summary>
    sealed class RuleSources
    {
        /// <summary>Rules from the settings. Null until the fetch of the settings has ended.</summary>
        public LevelRules? Remote =>
            field ??= FirebaseRemoteConfigMgr.IsFinished ? LevelRules.Read(FirebaseRemoteConfigMgr.CustomLevel, "The setting CustomLevel") : null;

        public LevelRules BuiltIn => field ??= LevelRules.Read(Content.Read("levels/DefaultLevelData.json"), "DefaultLevelData");
    }
}
