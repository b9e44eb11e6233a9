using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Gallery pictures of the rankings and of other players' cards.</summary>
static class RankingGallery
{
    const int NeighbourCount = 300;

    public static void Register(Gallery gallery)
    {
        gallery.Add("ranking", () => Show(SocialGallery.SignInWithTeam(NeighbourCount)));
        gallery.Add("ranking-end", () => Show(
            SocialGallery.SignInWithTeam(NeighbourCount), layer => layer.FindAll<ListView<RankingRow>>().First().ScrollPosition = 0));
        gallery.Add("ranking-teams", () => Show(SocialGallery.SignInWithTeam(NeighbourCount), layer => SelectSecondOption(layer, 0)));
        gallery.Add("ranking-country", () => Show(SocialGallery.SignInWithTeam(NeighbourCount), layer => SelectSecondOption(layer, 1)));
        gallery.Add("ranking-month",
            () => Show(SocialGallery.SignInWithTeam(NeighbourCount), layer => layer.FindAll<SegmentedControl>().First().Select(2)));
        gallery.Add("ranking-names", () => Show(SocialGallery.SignInWithTeam(NeighbourCount), ShowLongNames));
        gallery.Add("ranking-popup", () => Show(SocialGallery.SignInWithTeam(NeighbourCount), _ => StateManager.I.LoadPopup(StateSocial.Id)));
        gallery.Add("ranking-locked", () => Show(SocialGallery.SignInWithTeam(), level: 2));
        gallery.Add("ranking-unnamed", () => Show(SocialGallery.SignIn(NeighbourCount)));
        gallery.Add("visitor", () => Show(SocialGallery.SignInWithTeam(NeighbourCount), layer => layer.FindAll<PlayerRow>().First().Click()));
        gallery.AddStrip("ranking", 1.2f, () => Show(SocialGallery.SignInWithTeam(NeighbourCount), seconds: 0.1f));
    }

    /// <summary>Replaces the places by those of players and teams with long names and high scores.</summary>
    static void ShowLongNames(RankingLayer layer)
    {
        string[] names = ["Bartholomäus Wolkenstein-Himmelreich", "Maximiliana", "日本語の名前です", "محمد عبد الرحمن", "Bo"];
        string[] teams = ["Wonderful Gardeners", "Night Owls", "日本語のチーム", "", "WWWWWWWWWWWWWWWWWWWW", "Roses"];
        RankingRow[] rows =
        [
            .. Enumerable.Range(0, 12).Select(i => new RankingRow(i + 1, new($"{i}", names[i % names.Length], 12000 - i * 900)
            {
                GuildName = teams[i % teams.Length], FilterValue = "SE",
            }) { IsOwn = i == 8 }),
        ];
        foreach (var (pot, row) in layer.FindAll<FlowerPot>().OrderByDescending(pot => pot.Height).Zip(rows))
            pot.Show(row, isTeam: false, "Level", _ => { });
        layer.FindAll<ListView<RankingRow>>().First().Items = rows[3..];
    }

    /// <summary>Selects the second option of a switcher, such as "Teams" or "Country".</summary>
    static void SelectSecondOption(RankingLayer layer, int switcherIndex) => layer.FindAll<SegmentedControl>().ElementAt(switcherIndex).Select(1);

    static IEnumerator<Wait> Show(IEnumerator<Wait> signIn, Action<RankingLayer>? onOpened = null, int level = 34, float seconds = 1.5f) =>
        SocialGallery.OpenPage(TabType.LeaderBoard, signIn, onOpened, level, seconds);
}
