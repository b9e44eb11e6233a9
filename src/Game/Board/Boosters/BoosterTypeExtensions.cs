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

    public static int GetTotal(this BoosterType booster) => Preferences.I.Get(booster.PlayerPrefKey(), booster.DefaultValue());

    public static void SetTotal(this BoosterType booster, int count)
    {
        Preferences.I.Set(booster.PlayerPrefKey(), count);
        ThisRun.Updated?.Invoke(booster);
    }

    /// <summary>Gives some, or takes them; there are never fewer than none.</summary>
    public static void Increase(this BoosterType booster, int amount) => booster.SetTotal(Math.Max(0, booster.GetTotal() + amount));

    /// <summary>The two that are given for a time instead of by number.</summary>
    public static bool CanBeUnlimitableBooster(this BoosterType booster) => booster is BoosterType.ExtraTime or BoosterType.Thunder;

    public static bool IsUnlimitedTime(this BoosterType booster) => booster.GetUnlimitedExpiryDate() > GameData.Now;

    public static DateTime GetUnlimitedExpiryDate(this BoosterType booster) =>
        booster.CanBeUnlimitableBooster() && StoredDate.Read(Preferences.I.Get(booster.PlayerPrefUnlimitExpiryDateKey(), "")) is { } date
            ? date
            : GameData.Now.Date;

    public static void IncreaseUnlimitedTime(this BoosterType booster, TimeSpan span)
    {
        if (!booster.CanBeUnlimitableBooster()) return;
        var start = booster.IsUnlimitedTime() ? booster.GetUnlimitedExpiryDate() : GameData.Now;
        Preferences.I.Set(booster.PlayerPrefUnlimitExpiryDateKey(), StoredDate.Write(start + span));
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
        Preferences.I.Get(booster.LessonKey(), 0) == 1 || (booster.OldLessonKey() is { } old && Preferences.I.Get(old, 0) == 1);

    public static void UpdateShowTutStatus(this BoosterType booster, bool didShow)
    {
        if (didShow)
        {
            Preferences.I.Set(booster.LessonKey(), 1);
            return;
        }
        Preferences.I.Delete(booster.LessonKey());
        if (booster.OldLessonKey() is { } old) Preferences.I.Delete(old);
    }

    /// <summary>The device's progress is wiped: everybody starts with the first few again.</summary>
    public static void DeletePlayerPrefKey()
    {
        foreach (var booster in AllBoosters) Preferences.I.Delete(booster.PlayerPrefKey());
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

    static string PlayerPrefUnlimitExpiryDateKey(this BoosterType booster) => booster.PlayerPrefKey() + "UnlimitExpiryDate";

    static int DefaultValue(this BoosterType booster) => booster.CanBeUnlimitableBooster() ? 0 : 3;

    static string LessonKey(this BoosterType booster) => "didShowTut" + booster.PlayerPrefKey();

    static string? OldLessonKey(this BoosterType booster) => booster switch
    {
        BoosterType.Shuffle => "usedFreeze",
        BoosterType.Hint => "usedHint",
        _ => null,
    };

    sealed class Run
    {
        public Action<BoosterType>? Updated;
    }
}
