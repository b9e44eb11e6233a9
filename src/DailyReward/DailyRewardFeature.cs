using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.DailyReward;

/// <summary>A reward for each day on which the player comes, and a better one for coming again.</summary>
public sealed class DailyRewardFeature : Feature
{
    public const string PopUp = "DailyReward";

    /// <summary>The day on which the calendar was last seen.</summary>
    const string Seen = "DailyRewardAutoShow";

    DailyRewardConfig? config = DailyRewardConfig.Kept;

    public DailyRewardFeature()
    {
        StateManager.I.AddPopUp(PopUp, () => new StateDailyReward(config!));
        // The true date may become known at any moment.
        Game.Current.Scope.Every(1, () =>
        {
            if (Now is { } now) ClaimCycle.ForgetFuture(now);
        });
    }

    /// <summary>The universal time; null while it is not known yet.</summary>
    static DateTime? Now => TimeServerManager.I.Initialized ? TimeServerManager.I.UtcNow : null;

    static bool IsWaiting => Now is { } now && ClaimCycle.Look(now).Open == Claim.Normal;

    bool IsShown => config is not null && !IDailyRewardGame.I.IsFirstSession;

    public override HomeDoor Door => new(() => IconLife.Wake(HomeIcons.DailyReward()), "Daily Reward", Open)
    {
        IsRight = true,
        IsShown = () => IsShown,
        Text = () => Now is not { } now ? "Daily Reward"
            : ClaimCycle.Look(now) is { Open: not Claim.Normal } today ? today.Countdown : "Claim",
        News = () => IsWaiting ? 1 : 0,
    };

    /// <summary>Once a day, unless the player was faster.</summary>
    public override IEnumerable<HomeStep> Steps =>
        [HomeStep.Of(HomeMoment.DailyReward, () => IsShown && IsWaiting && TimeServerManager.Throttle.IsNewDay(Seen), PopUp)];

    public static void OnSeen() => TimeServerManager.Throttle.Mark(Seen);

    /// <summary>Begins the calendar anew, for those who test the game.</summary>
    public static void Clear()
    {
        ClaimCycle.Clear();
        new Stored<DateTime>(Seen, default, Fate.Account).Delete();
    }

    /// <summary>Today is that day of the streak, and nothing was claimed yet: for those who test the game.</summary>
    public static void GoTo(int day) => ClaimCycle.GoTo(day, TimeServerManager.I.UtcNow);

    /// <summary>The settings were fetched, well or badly.</summary>
    public void FetchConfig() => config = DailyRewardConfig.Load(Game.Current.Find<IRemoteConfiguration>()?.Get(FirebaseRemoteConfigMgr.DailyReward));

    static void Open()
    {
        if (TimeServerManager.I.Initialized) StateManager.I.LoadPopup(PopUp);
        else Hint.Show("Please check\nyour internet connection");
    }
}
