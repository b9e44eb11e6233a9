using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;

namespace Trillium.MiniGames;

/// <summary>Pictures and animations of the mini game that <c>./tool gallery</c> draws for developers.</summary>
static class MiniGameGallery
{
    public static void Register(Gallery gallery)
    {
        gallery.Add("mini-home", () => GoHome());
        gallery.Add("mini-start", () => OpenGame());
        gallery.Add("mini-play", () => OpenGame(PlayUntilGuess));
        gallery.Add("mini-play-later", () => OpenGame(PlayUntilGuess, level: 7));
        gallery.Add("mini-pause", () => OpenGame(Pause));
        gallery.Add("mini-continue", () => OpenGame(GuessWrong, level: 3));
        gallery.Add("mini-continue-poor", () =>
        {
            Stock.Coins.Set(10);
            return OpenGame(GuessWrong, level: 3);
        });
        gallery.Add("mini-continue-no-film", () => OpenGame(GuessWrong, hasVideos: false));
        gallery.Add("mini-lose", () => OpenGame(GiveUp));
        gallery.Add("mini-win", () => OpenGame(Win));
        gallery.AddStrip("mini-hide", 7, () => OpenGame(Start));
        gallery.AddStrip("mini-found", 3, () => OpenGame(GuessRight));
        gallery.AddStrip("mini-lost", 3, () => OpenGame(LoseFinally, level: 7));
    }

    /// <param name="hasVideos">Whether rewarded videos are available.</param>
    static IEnumerator<Wait> GoHome(bool hasVideos = true)
    {
        if (hasVideos) FirebaseRemoteConfigMgr.Fetch();
        GameData.SetLevel(23);
        yield return Wait.For(ScreenGallery.GoHome(seconds: 0.5f));
    }

    static IEnumerator<Wait> OpenGame(Func<HideAndSeek, IEnumerator<Wait>>? play = null, int level = 1, bool hasVideos = true)
    {
        yield return Wait.For(GoHome(hasVideos));
        MiniGameManager.SetLevelOfMiniGame(HideAndSeek.Info.GameId, level);
        var popUp = StateManager.I.Open(new StateMiniGame(HideAndSeek.Info, 50));
        yield return Wait.Seconds(2);
        if (play is not null) yield return Wait.For(play(popUp.Find<HideAndSeek>()!));
    }

    static void Press(string buttonName) => Game.Current.Root.Find<StateMiniGame>()!.Find<PushButton>(buttonName)!.Click();

    static IEnumerator<Wait> Start(HideAndSeek game)
    {
        Press("PLAY");
        yield return Wait.Frame;
    }

    static IEnumerator<Wait> PlayUntilGuess(HideAndSeek game)
    {
        Press("PLAY");
        yield return Wait.Until(() => game.IsGuessing);
        yield return Wait.Seconds(0.8f);
    }

    static IEnumerator<Wait> Pause(HideAndSeek game)
    {
        yield return Wait.For(PlayUntilGuess(game));
        game.Delegate.PauseGame();
        yield return Wait.Seconds(0.8f);
    }

    static IEnumerator<Wait> GuessWrong(HideAndSeek game)
    {
        yield return Wait.For(PlayUntilGuess(game));
        foreach (var chest in game.Chests.Where(chest => chest != game.HidingPlace).Take(2).ToArray())
        {
            yield return Wait.Until(() => game.IsGuessing);
            chest.Click();
        }
        yield return Wait.Seconds(1.6f);
    }

    static IEnumerator<Wait> GiveUp(HideAndSeek game)
    {
        yield return Wait.For(GuessWrong(game));
        Press("GIVE UP");
        yield return Wait.Seconds(0.9f);
    }

    /// <summary>Pays twice to continue, and opens only empty chests.</summary>
    static IEnumerator<Wait> LoseFinally(HideAndSeek game)
    {
        Stock.Coins.Set(1000);
        yield return Wait.For(PlayUntilGuess(game));
        foreach (var chest in game.Chests.Where(chest => chest != game.HidingPlace).ToArray())
        {
            yield return Wait.Until(() => game.IsGuessing || StateManager.I.ShowingPopups[^1].Find<PushButton>("GIVE UP") is not null);
            if (!game.IsGuessing) Press("20");
            yield return Wait.Until(() => game.IsGuessing);
            chest.Click();
        }
    }

    static IEnumerator<Wait> GuessRight(HideAndSeek game)
    {
        yield return Wait.For(PlayUntilGuess(game));
        game.HidingPlace!.Click();
    }

    static IEnumerator<Wait> Win(HideAndSeek game)
    {
        yield return Wait.For(GuessRight(game));
        yield return Wait.Seconds(2.8f);
    }
}
