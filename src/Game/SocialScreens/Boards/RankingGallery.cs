using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Gallery pictures of the rankings and of other players' cards.</summary>
static class RankingGallery
{
    const int Neighbours = 300;

    public static void Register(Gallery gallery)
    {
        gallery.Add("ranking", () => AtRanking(SocialGallery.SignInWithTeam(Neighbours)));
        gallery.Add("ranking-end", () => AtRanking(
            SocialGallery.SignInWithTeam(Neighbours), layer => layer.FindAll<ListView<RankingRow>>().First().ScrollPosition = 0));
        gallery.Add("ranking-teams", () => AtRanking(SocialGallery.SignInWithTeam(Neighbours), layer => Choose(layer, 0)));
        gallery.Add("ranking-country", () => AtRanking(SocialGallery.SignInWithTeam(Neighbours), layer => Choose(layer, 1)));
        gallery.Add("ranking-month",
            () => AtRanking(SocialGallery.SignInWithTeam(Neighbours), layer => layer.FindAll<SegmentedControl>().First().Select(2)));
        gallery.Add("ranking-popup", () => AtRanking(SocialGallery.SignInWithTeam(Neighbours), _ => StateManager.I.LoadPopup(StateSocial.Id)));
        gallery.Add("ranking-locked", () => AtRanking(SocialGallery.SignInWithTeam(), level: 2));
        gallery.Add("ranking-unnamed", () => AtRanking(SocialGallery.SignIn(Neighbours)));
        gallery.Add("visitor", () => AtRanking(SocialGallery.SignInWithTeam(Neighbours), layer => layer.FindAll<PlayerRow>().First().Click()));
        gallery.AddStrip("ranking", 1.2f, () => AtRanking(SocialGallery.SignInWithTeam(Neighbours), seconds: 0.1f));
    }

    /// <summary>Selects the second option of a switcher, such as "Teams" or "Country".</summary>
    static void Choose(RankingLayer layer, int index) => layer.FindAll<SegmentedControl>().ElementAt(index).Select(1);

    /// <summary>Signs in and shows the rankings.</summary>
    static IEnumerator<Wait> AtRanking(IEnumerator<Wait> signIn, Action<RankingLayer>? then = null, int level = 34, float seconds = 1.5f) =>
        SocialGallery.OpenPage(TabType.LeaderBoard, signIn, then, level, seconds);
}
