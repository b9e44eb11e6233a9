using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Identity;

/// <summary>Reports the player's level and achievements to the games service.</summary>
public sealed class PlayServicesController : Feature
{
    const string LevelLeaderboardId = "levels";

    static readonly Stored<int> winStreak = new("GPGSwinstreak", 0, StorageScope.Account);

    readonly IGamesService service = Game.Current.Get<IGamesService>();

    public PlayServicesController()
    {
        StateManager.I.AddPopUp(StateAchievements.Id, () => new StateAchievements());
        TrySignIn(_ => UpdateLevelLeaderboard());
    }

    /// <summary>Number of levels won since the last loss.</summary>
    public static int WinStreak => winStreak.Value;

    /// <summary>Tells what a loss would end, such as "your 18 wins in a row". Null if they do not lead to a further achievement, or are too few even
    /// for the first one.</summary>
    public static string? StreakAtStake =>
        WinStreak >= Achievement.ForStreaks[0].Goal && Achievement.ForStreaks.Any(achievement => !achievement.IsReached)
            ? $"your {NumberLabel.GroupThousands(WinStreak)} wins in a row" : null;

    public override Box? GiveUpCost => StreakAtStake is { } streak
        ? new Row
        {
            IsVertical = true, Gap = 16,
            Children = [new Image("icons/medal-gold") { Size = new(210, 210) }, new Label($"You will lose {streak}!", Look.Text) { AutoSize = true }],
        }
        : null;

    public override void OnLevelEnd(LevelResult result)
    {
        if (result.IsWon) OnWinLevel();
        else if (result.Outcome == LevelOutcome.Lost) OnLoseLevel();
    }

    /// <summary>Ends the winning streak.</summary>
    public static void OnLoseLevel() => winStreak.Value = 0;

    public void OnClickShowLeaderboard() => Show(service.ShowLeaderboards);

    public void OnClickShowAchievements() => Show(service.ShowAchievements);

    void Show(Action openScreen) => TrySignIn(isSignedIn =>
    {
        if (!isSignedIn) return;
        GameEventLog.MayShowAdOnReturn = false;
        openScreen();
    });

    void OnWinLevel()
    {
        winStreak.Value++;
        TrySignIn(isSignedIn =>
        {
            if (!isSignedIn) return;
            UpdateLevelLeaderboard();
            UpdateAchievements();
        });
    }

    void TrySignIn(Action<bool> callback)
    {
        if (service.IsSignedIn) callback(true);
        else service.SignIn(callback);
    }

    void UpdateLevelLeaderboard() => service.ReportScore(LevelLeaderboardId, GameData.LevelNumber, _ => { });

    /// <summary>Counts another won level. Call this only once for each win.</summary>
    void UpdateAchievements()
    {
        foreach (var achievement in Achievement.ForWins) service.Increment(achievement.Id, 1, _ => { });
        foreach (var achievement in Achievement.ForStreaks)
            if (WinStreak >= achievement.Goal) service.ReportProgress(achievement.Id, 100, _ => { });
    }
}
