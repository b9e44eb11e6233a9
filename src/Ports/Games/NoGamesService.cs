namespace Trillium.Ports;

public sealed class NoGamesService : IGamesService
{
    public bool IsSignedIn => false;
    public void SignIn(Action<bool> signedIn) => Port.Answer(signedIn, false);
    public void ReportScore(string board, long score, Action<bool> reported) => Port.Answer(reported, false);
    public void ReportProgress(string achievement, double percent, Action<bool> reported) => Port.Answer(reported, false);
    public void Increment(string achievement, int steps, Action<bool> reported) => Port.Answer(reported, false);
    public void ShowBoards() { }
    public void ShowAchievements() { }
}
