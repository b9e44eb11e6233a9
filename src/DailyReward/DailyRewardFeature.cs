using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.DailyReward;

/// <summary>The daily reward. It depends on how many days in a row the player has claimed one.</summary>
public sealed class DailyRewardFeature : Feature
{
    /// <summary>Name of the popup with the calendar.</summary>
    public const string PopUpName = "DailyReward";

    /// <summary>Key of the date on which the calendar was last closed.</summary>
    const string LastSeenKey = "DailyRewardAutoShow";

    DailyRewardConfig? config = DailyRewardConfig.Current;

    public DailyRewardFeature()
    {
        StateManager.I.AddPopUp(PopUpName, () => new StateDailyReward(config!));
        // Check every second, because the correct date can become known at any time.
        Game.Current.Scope.Every(1, () =>
        {
            if (Now is { } now) ClaimStreak.CorrectFutureClaims(now);
        });
    }

    /// <summary>UTC time; null while it is unknown.</summary>
    static DateTime? Now => TimeServerManager.I.Initialized ? TimeServerManager.I.UtcNow : null;

    static bool CanClaimNormal => Now is { } now && ClaimStreak.GetToday(now).Claimable == Claim.Normal;

    /// <summary>Hidden in the first session, unless the player has come from another device: hiding it would end their streak.</summary>
    bool IsShown => config is not null && (ClaimStreak.HasBegun || !IDailyRewardHost.I.IsFirstSession);

    public override HomeButton Button => new(() => IconAnimator.AddTo(HomeIcons.DailyReward()), "Daily Reward", Open)
    {
        IsOnRightSide = true,
        IsShown = () => IsShown,
        Text = () => Now is not { } now ? "Daily Reward"
            : ClaimStreak.GetToday(now) is { Claimable: not Claim.Normal } today ? today.Countdown : "Claim",
        BadgeCount = () => CanClaimNormal ? 1 : 0,
    };

    public override IEnumerable<HomeStep> HomeSteps => [HomeStep.ForPopUp(HomeStepKind.DailyReward, () => IsDue, PopUpName)];
    public override string? ReasonToGoHome => IsDue ? "Your daily reward awaits you at home!" : null;

    /// <summary>Whether today's reward can be claimed, and the calendar has not been closed today. Checks the latter first, even if nothing can be
    /// claimed: a date in the future counts as the day on which it is first read.</summary>
    bool IsDue => IsShown && TimeServerManager.Throttle.IsNewDay(LastSeenKey) && CanClaimNormal;

    /// <summary>Called when the calendar closes, so that it does not open by itself again today. It does if the game was closed before.</summary>
    public static void OnSeen() => TimeServerManager.Throttle.RecordNow(LastSeenKey);

    /// <summary>Resets the calendar. For testers.</summary>
    public static void Clear()
    {
        ClaimStreak.Clear();
        new Stored<DateTime>(LastSeenKey, default, StorageScope.Account).Delete();
    }

    /// <summary>Makes today this day of the streak, with no reward claimed today. The day must be at least 2. For testers.</summary>
    public static void SetStreakDay(int day) => ClaimStreak.SetStreakDay(day, TimeServerManager.I.UtcNow);

    /// <summary>Called after an attempt to fetch new settings. Reads the configuration again.</summary>
    public void ReloadConfig() => config = DailyRewardConfig.Current;

    static void Open()
    {
        if (TimeServerManager.I.Initialized) StateManager.I.LoadPopup(PopUpName);
        else Toast.Show("The gardener is checking the calendar");
    }
}
