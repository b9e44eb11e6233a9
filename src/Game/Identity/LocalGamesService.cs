using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.SocialScreens;

namespace Trillium.Identity;

/// <summary>Keeps achievements and the score on this machine, and shows them in a panel of the game, as it does the rankings.</summary>
public sealed class LocalGamesService : IGamesService
{
    static readonly Stored<int> score = new("GamesServiceScore", 0, Fate.Account);

    internal static int Score => score.Value;

    public bool IsSignedIn { get; private set; }

    public void SignIn(Action<bool> signedIn)
    {
        IsSignedIn = true;
        Answer(signedIn, true);
    }

    public void ReportScore(string board, long points, Action<bool> reported)
    {
        score.Value = (int)Math.Clamp(points, score.Value, int.MaxValue);
        Answer(reported, true);
    }

    public void ReportProgress(string id, double percent, Action<bool> reported)
    {
        var achievement = Achievement.Find(id);
        achievement?.Progress = (int)(achievement.Goal * percent / 100);
        Answer(reported, achievement is not null);
    }

    public void Increment(string id, int steps, Action<bool> reported)
    {
        var achievement = Achievement.Find(id);
        achievement?.Progress += steps;
        Answer(reported, achievement is not null);
    }

    public void ShowBoards() => StateManager.I.LoadPopup(StateSocial.Id);
    public void ShowAchievements() => StateManager.I.LoadPopup(StateAchievements.Id);

    static void Answer(Action<bool> told, bool isDone) => Game.Current.Post(() => told(isDone));
}
