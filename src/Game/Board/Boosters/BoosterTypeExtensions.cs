using Trillium.App;
using Trillium.Engine;

namespace Trillium.Board;

/// <summary>How many boosters of each kind the player has, from which level they may be used, and by which names others speak of them.</summary>
public static class BoosterTypeExtensions
{
    /// <summary>Those that are counted and used on the board.</summary>
    public static readonly BoosterType[] AllBoosters = [BoosterType.Shuffle, BoosterType.Hint, BoosterType.ExtraBox, BoosterType.TileReturn];

    /// <summary>A count has changed.</summary>
    public static event Action<BoosterType>? BoosterUpdate
    {
        add => ThisRun.Updated += value;
        remove => ThisRun.Updated -= value;
    }

    static Run ThisRun => Game.Current.Get(() => new Run());

    /// <summary>The level that unlocks it, as the player sees it.</summary>
    public static int RequiredLevel(this BoosterType booster) => booster switch
    {
        BoosterType.TileReturn => Constant.LvUnlockUndo,
        BoosterType.Hint => Constant.LvUnlockHint,
        BoosterType.Shuffle => Constant.LvUnlockShuffle,
        BoosterType.ExtraBox => Constant.LvUnlockExtraBox,
        BoosterType.Thunder => 15,
        BoosterType.ExtraTime => 20,
        _ => 0,
    };

    /// <summary>Its code in rewards and in the remote configuration.</summary>
    public static string RemoteConfigKey(this BoosterType booster) => booster switch
    {
        BoosterType.Shuffle => "S",
        BoosterType.Hint => "M",
        BoosterType.ExtraBox => "E",
        BoosterType.TileReturn => "U",
        _ => "non",
    };

    public static BoosterType? TryToConvertBoosterType(string code)
    {
        foreach (var booster in AllBoosters)
            if (booster.RemoteConfigKey() == code) return booster;
        return null;
    }

    public static int GetTotal(this BoosterType booster) => booster.Count().Value;

    public static void SetTotal(this BoosterType booster, int count)
    {
        booster.Count().Value = count;
        ThisRun.Updated?.Invoke(booster);
    }

    /// <summary>Gives some, or takes them; there are never fewer than none.</summary>
    public static void Increase(this BoosterType booster, int amount) => booster.SetTotal(Math.Max(0, booster.GetTotal() + amount));

    /// <summary>The two that are given for a time instead of by number.</summary>
    public static bool CanBeUnlimitableBooster(this BoosterType booster) => booster is BoosterType.ExtraTime or BoosterType.Thunder;

    public static bool IsUnlimitedTime(this BoosterType booster) => booster.GetUnlimitedExpiryDate() > GameData.Now;

    public static DateTime GetUnlimitedExpiryDate(this BoosterType booster) =>
        booster.CanBeUnlimitableBooster() && booster.UnlimitedExpiry() is { Exists: true } expiry ? expiry.Value : GameData.Now.Date;

    public static void IncreaseUnlimitedTime(this BoosterType booster, TimeSpan span)
    {
        if (!booster.CanBeUnlimitableBooster()) return;
        var start = booster.IsUnlimitedTime() ? booster.GetUnlimitedExpiryDate() : GameData.Now;
        booster.UnlimitedExpiry().Value = start + span;
    }

    /// <summary>The lessons that were shown, a bit for each kind: the form in which the cloud keeps them.</summary>
    public static int BoosterTutorialStatus
    {
        get => AllBoosters.Where(CheckDidShowTut).Sum(booster => 1 << (int)booster);
        set
        {
            foreach (var booster in AllBoosters) booster.UpdateShowTutStatus(value > 0 && (value & 1 << (int)booster) != 0);
        }
    }

    public static bool CheckDidShowTut(this BoosterType booster) =>
        booster.Lesson().Value || booster.OldLesson() is { Value: true };

    public static void UpdateShowTutStatus(this BoosterType booster, bool didShow)
    {
        booster.Lesson().Value = didShow;
        if (!didShow) booster.OldLesson()?.Delete();
    }

    public static void DeletePlayerPrefKeyForDeleteAccount() => BoosterTutorialStatus = 0;

    /// <summary>The shuffle's key has the name of what it once was.</summary>
    static string PlayerPrefKey(this BoosterType booster) => booster switch
    {
        BoosterType.Shuffle => "freeze",
        BoosterType.Hint => "hint",
        BoosterType.ExtraBox => "extraBox",
        BoosterType.TileReturn => "tileReturn",
        _ => "non",
    };

    static Stored<int> Count(this BoosterType booster) => new(booster.PlayerPrefKey(), booster.CanBeUnlimitableBooster() ? 0 : 3, Fate.Account);

    static Stored<DateTime> UnlimitedExpiry(this BoosterType booster) =>
        new(booster.PlayerPrefKey() + "UnlimitExpiryDate", default, Fate.Progress);

    static Stored<bool> Lesson(this BoosterType booster) => new("didShowTut" + booster.PlayerPrefKey(), false, Fate.Device);

    static Stored<bool>? OldLesson(this BoosterType booster) => booster switch
    {
        BoosterType.Shuffle => new("usedFreeze", false, Fate.Device),
        BoosterType.Hint => new("usedHint", false, Fate.Device),
        _ => null,
    };

    sealed class Run
    {
        public Action<BoosterType>? Updated;
    }
}
