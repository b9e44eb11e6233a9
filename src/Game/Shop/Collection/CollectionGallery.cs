using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;

namespace Trillium.Shop;

/// <summary>Gallery pictures of the collection.</summary>
static class CollectionGallery
{
    public static void Register(Gallery gallery)
    {
        gallery.Add("collection", () => AtHome(OpenTab));
        gallery.Add("collection-new-player", () => AtHome(OpenTab, level: 5, prepare: _ => { }));
        gallery.Add("collection-whole", () => AtHome(OpenTab, prepare: themes => Collect(themes, 9, 9, 9)));
        gallery.Add("collection-chosen", () => AtHome(OpenTab, secondAction: () => Card("Lily Pond").FindAll<PushButton>().First().Click()));
        gallery.Add("collection-looked-at", () => AtHome(OpenTab, secondAction: () => Card("Trillium Glade").Click()));
        gallery.Add("collection-info", () => AtHome(OpenTab, secondAction: () => StateManager.I.LoadPopup(StateCollectionInfo.Id)));
        gallery.Add("collection-claim", () => AtHome(OpenTab, prepare: themes => Collect(themes, 9, 9, 9), secondAction: Claim));
        for (var i = 1; i <= Scenery.LevelPlaces.Count; i++)
        {
            var chosen = i;
            gallery.Add($"home-chosen-{chosen}", () => AtHome(() => Choose(chosen)));
        }
        gallery.Add("piece-flies", () => AtHome(FindPiece, seconds: 1.4f));
        gallery.Add("piece-lies", () => AtHome(FindPiece, seconds: 4));
        gallery.AddOnDay(new(2026, 12, 24), "christmas", "collection-new-player");
        gallery.AddStrip("piece", 3, () => AtHome(FindPiece, seconds: 0));
        gallery.AddStrip("piece-leaves", 1,
            () => AtHome(FindPiece, seconds: 4, secondAction: () => Top.FindAll<PushButton>().First().Click(), secondsAfter: 0));
    }

    static GameState Top => StateManager.I.ShowingPopups[^1];

    static void OpenTab() => StateHome.I.Pages.Choose(TabType.Collection);

    static ThemeCard Card(string name) => StateHome.I.FindAll<ThemeCard>().First(card => card.Name == name);

    static void Choose(int index)
    {
        var theme = ThemeManager.I.Items[index];
        theme.IsCollect = true;
        ThemeManager.I.Select(theme);
    }

    static void Claim() => StateHome.I.Find<Easel>()!.FindAll<PushButton>().First().Click();

    /// <summary>Default state: two pictures complete, and two others with some pieces.</summary>
    static void CollectSome(IReadOnlyList<CollectionItemData> themes)
    {
        Collect(themes, 9, 9, 5, 2);
        themes[1].IsCollect = themes[2].IsCollect = true;
    }

    static void Collect(IReadOnlyList<CollectionItemData> themes, params int[] pieces)
    {
        for (var i = 0; i < pieces.Length; i++) ThemeManager.I.AddPieces(themes[i + 1], pieces[i]);
    }

    static void FindPiece()
    {
        var lavender = ThemeManager.I.Items[3];
        var piece = new ThemePiece(lavender, 5);
        lavender.Add(5);
        StateManager.I.Open(new StateNewPiece(piece, "chest"));
    }

    static IEnumerator<Wait> AtHome(Action action, int level = 640, Action<IReadOnlyList<CollectionItemData>>? prepare = null, float seconds = 1.5f,
        Action? secondAction = null, float secondsAfter = 1.5f)
    {
        GameData.SetLevel(level - 1);
        Stock.Coins.Set(1250);
        FirebaseRemoteConfigMgr.Fetch();
        (prepare ?? CollectSome)(ThemeManager.I.Items);
        yield return Wait.For(ScreenGallery.GoHome(action, seconds));
        if (secondAction is null) yield break;
        secondAction();
        yield return Wait.Seconds(secondsAfter);
    }
}
