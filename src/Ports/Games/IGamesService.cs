namespace Trillium.Ports;

/// <summary>A service with leaderboards and achievements.</summary>
public interface IGamesService
{
    bool IsSignedIn { get; }
    void SignIn(Action<bool> onSignedIn);
    void ReportScore(string leaderboard, long score, Action<bool> onReported);
    void ReportProgress(string achievement, double percent, Action<bool> onReported);
    void Increment(string achievement, int steps, Action<bool> onReported);
    void ShowLeaderboards();
    void ShowAchievements();
}
