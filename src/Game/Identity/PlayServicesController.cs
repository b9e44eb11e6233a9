using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Identity;

/// <summary>Reports the player's level and achievements to the device's games service.</summary>
public sealed class PlayServicesController : Feature
{
    const string LevelBoard = "levels";

    static readonly Stored<int> winStreak = new("GPGSwinstreak", 0, StorageScope.Account);

    readonly IGamesService service = Game.Current.Get<IGamesService>();

    public PlayServicesController()
    {
        StateManager.I.AddPopUp(StateAchievements.Id, () => new StateAchievements());
        CheckAuthentication(_ => UpdateLevelLeaderboard());
    }

    /// <summary>Levels won in a row.</summary>
    public static int WinStreak => winStreak.Value;

    public override void OnLevelEnd(LevelResult result)
    {
        if (result.IsWon) OnWinLevel();
        else if (result.Outcome == LevelOutcome.Lost) OnLoseLevel();
    }

    /// <summary>Called when a level has been given up. Ends the winning streak.</summary>
    public static void OnLoseLevel() => winStreak.Value = 0;

    public void OnClickShowLeaderboard() => Show(service.ShowBoards);

    public void OnClickShowAchievements() => Show(service.ShowAchievements);

    void Show(Action screen) => CheckAuthentication(isSignedIn =>
    {
        if (!isSignedIn) return;
        GameEventLog.MayShowAdOnReturn = false;
        screen();
    });

    void OnWinLevel()
    {
        winStreak.Value++;
        CheckAuthentication(isSignedIn =>
        {
            if (!isSignedIn) return;
            UpdateLevelLeaderboard();
            UpdateAchievements();
        });
    }

    void CheckAuthentication(Action<bool> callback)
    {
        if (service.IsSignedIn) callback(true);
        else service.SignIn(callback);
    }

    void UpdateLevelLeaderboard() => service.ReportScore(LevelBoard, GameData.GetCurrentLevel() + 1, _ => { });

    void UpdateAchievements()
    {
        foreach (var wins in Achievement.Wins) service.Increment(wins.Id, 1, _ => { });
        foreach (var streak in Achievement.Streaks)
            if (WinStreak >= streak.Goal) service.ReportProgress(streak.Id, 100, _ => { });
    }
}
