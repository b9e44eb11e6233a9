using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;

namespace Trillium.MiniGames;

/// <summary>A whole game of hide and seek.</summary>
static class MiniGamePictures
{
    public static void Register(Gallery gallery)
    {
        gallery.Add("mini-home", () => AtHome());
        gallery.Add("mini-start", () => Visit());
        gallery.Add("mini-play", () => Visit(Guessing));
        gallery.Add("mini-play-later", () => Visit(Guessing, level: 7));
        gallery.Add("mini-pause", () => Visit(Paused));
        gallery.Add("mini-continue", () => Visit(Lost, level: 3));
        gallery.Add("mini-continue-poor", () =>
        {
            Stock.Coins.Set(10);
            return Visit(Lost, level: 3);
        });
        gallery.Add("mini-continue-no-film", () => Visit(Lost, hasFilms: false));
        gallery.Add("mini-lose", () => Visit(Declined));
        gallery.Add("mini-win", () => Visit(Won));
        gallery.AddStrip("mini-hide", 7, () => Visit(Begun));
        gallery.AddStrip("mini-found", 3, () => Visit(Right));
    }

    /// <param name="hasFilms">They come with the settings.</param>
    static IEnumerator<Wait> AtHome(bool hasFilms = true)
    {
        if (hasFilms) FirebaseRemoteConfigMgr.Fetch();
        GameData.SetLevel(23);
        StateManager.I.Begin("Home", enters: true);
        StateHome.I.Stay.Cancel();
        yield return Wait.Seconds(1.5f);
    }

    static IEnumerator<Wait> Visit(Func<HideAndSeek, IEnumerator<Wait>>? then = null, int level = 1, bool hasFilms = true)
    {
        yield return Wait.For(AtHome(hasFilms));
        MiniGameManager.SetLevelOfMiniGame(HideAndSeek.Path.GameId, level);
        var popUp = StateManager.I.Open(new StateMiniGame(HideAndSeek.Path, 50));
        yield return Wait.Seconds(2);
        if (then is not null) yield return Wait.For(then(popUp.Find<HideAndSeek>()!));
    }

    static void Press(string button) => Game.Current.Root.Find<StateMiniGame>()!.Find<PushButton>(button)!.Click();

    static IEnumerator<Wait> Begun(HideAndSeek game)
    {
        Press("PLAY");
        yield return Wait.Frame;
    }

    static IEnumerator<Wait> Guessing(HideAndSeek game)
    {
        Press("PLAY");
        yield return Wait.Until(() => game.IsGuessing);
        yield return Wait.Seconds(0.8f);
    }

    static IEnumerator<Wait> Paused(HideAndSeek game)
    {
        yield return Wait.For(Guessing(game));
        game.Delegate.PauseGame();
        yield return Wait.Seconds(0.8f);
    }

    static IEnumerator<Wait> Lost(HideAndSeek game)
    {
        yield return Wait.For(Guessing(game));
        foreach (var chest in game.Chests.Where(chest => chest != game.HidingPlace).Take(2).ToArray())
        {
            yield return Wait.Until(() => game.IsGuessing);
            chest.Click();
        }
        yield return Wait.Seconds(1.6f);
    }

    static IEnumerator<Wait> Declined(HideAndSeek game)
    {
        yield return Wait.For(Lost(game));
        Press("GIVE UP");
        yield return Wait.Seconds(0.9f);
    }

    static IEnumerator<Wait> Right(HideAndSeek game)
    {
        yield return Wait.For(Guessing(game));
        game.HidingPlace!.Click();
    }

    static IEnumerator<Wait> Won(HideAndSeek game)
    {
        yield return Wait.For(Right(game));
        yield return Wait.Seconds(2.8f);
    }
}
