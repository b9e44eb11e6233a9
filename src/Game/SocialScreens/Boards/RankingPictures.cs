using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;

namespace Trillium.SocialScreens;

/// <summary>The rankings, in all the situations in which one can find them, and whom one meets there.</summary>
static class RankingPictures
{
    const int Neighbours = 300;

    public static void Register(Gallery gallery)
    {
        gallery.Add("ranking", () => AtRanking(SocialPictures.Meet(Neighbours)));
        gallery.Add("ranking-end", () => AtRanking(
            SocialPictures.Meet(Neighbours), layer => layer.FindAll<ListView<RankingRow>>().First().ScrollPosition = 0));
        gallery.Add("ranking-teams", () => AtRanking(SocialPictures.Meet(Neighbours), layer => Choose(layer, 0)));
        gallery.Add("ranking-country", () => AtRanking(SocialPictures.Meet(Neighbours), layer => Choose(layer, 1)));
        gallery.Add("ranking-month", () => AtRanking(SocialPictures.Meet(Neighbours), layer => layer.FindAll<Switcher>().First().Choose(2)));
        gallery.Add("ranking-popup", () => AtRanking(SocialPictures.Meet(Neighbours), _ => StateManager.I.LoadPopup(StateSocial.Id)));
        gallery.Add("ranking-locked", () => AtRanking(SocialPictures.Meet(), level: 2));
        gallery.Add("ranking-unnamed", () => AtRanking(SocialPictures.SignIn(Neighbours)));
        gallery.Add("visitor", () => AtRanking(SocialPictures.Meet(Neighbours), layer => layer.FindAll<PlayerRow>().First().Click()));
        gallery.AddStrip("ranking", 1.2f, () => AtRanking(SocialPictures.Meet(Neighbours), seconds: 0.1f));
    }

    static void Choose(RankingLayer layer, int which) => layer.FindAll<Switcher>().ElementAt(which).Choose(1);

    static IEnumerator<Wait> AtRanking(IEnumerator<Wait> meeting, Action<RankingLayer>? then = null, int level = 34, float seconds = 1.5f)
    {
        GameData.SetLevel(level - 1);
        yield return Wait.For(meeting);
        StateManager.I.Begin("Home", enters: true);
        StateHome.I.Stay.Cancel();
        yield return Wait.Seconds(0.5f);
        StateHome.I.Pages.Choose(TabType.LeaderBoard);
        yield return Wait.Seconds(seconds);
        if (then is null) yield break;
        then(StateHome.I.Pages.FindAll<RankingLayer>().First());
        yield return Wait.Seconds(seconds);
    }
}
