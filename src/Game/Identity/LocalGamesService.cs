using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.SocialScreens;

namespace Trillium.Identity;

/// <summary>Built-in games service, which stores achievements and the score in the player's data.</summary>
public sealed class LocalGamesService : IGamesService
{
    static readonly Stored<int> bestScore = new("GamesServiceScore", 0, StorageScope.Account);

    /// <summary>The highest score reported so far, which is the player's level.</summary>
    internal static int Score => bestScore.Value;

    public bool IsSignedIn { get; private set; }

    public void SignIn(Action<bool> onSignedIn)
    {
        IsSignedIn = true;
        PostResult(onSignedIn, true);
    }

    public void ReportScore(string board, long points, Action<bool> onReported)
    {
        bestScore.Value = (int)Math.Clamp(points, bestScore.Value, int.MaxValue);
        PostResult(onReported, true);
    }

    public void ReportProgress(string id, double percent, Action<bool> onReported)
    {
        var achievement = Achievement.Find(id);
        achievement?.Progress = (int)(achievement.Goal * percent / 100);
        PostResult(onReported, achievement is not null);
    }

    public void Increment(string id, int steps, Action<bool> onReported)
    {
        var achievement = Achievement.Find(id);
        achievement?.Progress += steps;
        PostResult(onReported, achievement is not null);
    }

    public void ShowLeaderboards() => StateManager.I.LoadPopup(StateSocial.Id);
    public void ShowAchievements() => StateManager.I.LoadPopup(StateAchievements.Id);

    static void PostResult(Action<bool> callback, bool succeeded) => Game.Current.Post(() => callback(succeeded));
}
