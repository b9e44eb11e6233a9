namespace Trillium.Ports;

/// <summary>The device's own rankings and achievements.</summary>
public interface IGamesService
{
    bool IsSignedIn { get; }
    void SignIn(Action<bool> signedIn);
    void ReportScore(string board, long score, Action<bool> reported);
    void ReportProgress(string achievement, double percent, Action<bool> reported);
    void Increment(string achievement, int steps, Action<bool> reported);
    void ShowBoards();
    void ShowAchievements();
}
