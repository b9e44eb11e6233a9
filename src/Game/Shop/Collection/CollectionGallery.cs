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
        gallery.Add("collection", () => GoHome(OpenTab));
        gallery.Add("collection-new-player", () => GoHome(OpenTab, level: 5, prepare: _ => { }));
        gallery.Add("collection-locked", () => GoHome(OpenTab, level: 5, prepare: _ => { }, secondAction: () => FindCard("Trillium Glade").Click()));
        gallery.Add("collection-whole", () => GoHome(OpenTab, prepare: items => Collect(items, 9, 9, 9)));
        gallery.Add("collection-chosen", () => GoHome(OpenTab, secondAction: () => FindCard("Lily Pond").FindAll<PushButton>().First().Click()));
        gallery.Add("collection-looked-at", () => GoHome(OpenTab, secondAction: () => FindCard("Trillium Glade").Click()));
        gallery.Add("collection-info", () => GoHome(OpenTab, secondAction: () => StateManager.I.LoadPopup(StateCollectionInfo.Id)));
        gallery.Add("collection-claim", () => GoHome(OpenTab, prepare: items => Collect(items, 9, 9, 9), secondAction: Claim));
        for (var i = 1; i <= Scenery.LevelPlaces.Count; i++)
        {
            var pictureIndex = i;
            gallery.Add($"home-chosen-{pictureIndex}", () => GoHome(() => Choose(pictureIndex)));
        }
        gallery.Add("piece-flies", () => GoHome(ShowNewPiece, seconds: 1.4f));
        gallery.Add("piece-lies", () => GoHome(ShowNewPiece, seconds: 4));
        gallery.AddOnDate(new(2026, 12, 24), "christmas", "collection-new-player");
        gallery.AddStrip("piece", 3, () => GoHome(ShowNewPiece, seconds: 0));
        gallery.AddStrip("piece-leaves", 1,
            () => GoHome(ShowNewPiece, seconds: 4, secondAction: () => TopPopUp.FindAll<PushButton>().First().Click(), secondsAfter: 0));
    }

    static GameState TopPopUp => StateManager.I.ShowingPopups[^1];

    static void OpenTab() => StateHome.I.Pages.Choose(TabType.Collection);

    static ThemeCard FindCard(string name) => StateHome.I.FindAll<ThemeCard>().First(card => card.Name == name);

    static void Choose(int index)
    {
        var item = ThemeManager.I.Items[index];
        item.IsCollect = true;
        ThemeManager.I.Select(item);
    }

    static void Claim() => StateHome.I.Find<Easel>()!.FindAll<PushButton>().First().Click();

    /// <summary>Adds all pieces of two pictures and some pieces of two others.</summary>
    static void CollectSome(IReadOnlyList<CollectionItemData> items)
    {
        Collect(items, 9, 9, 5, 2);
        items[1].IsCollect = items[2].IsCollect = true;
    }

    static void Collect(IReadOnlyList<CollectionItemData> items, params int[] pieceCounts)
    {
        for (var i = 0; i < pieceCounts.Length; i++) ThemeManager.I.AddPieces(items[i + 1], pieceCounts[i]);
    }

    static void ShowNewPiece()
    {
        var lavender = ThemeManager.I.Items[3];
        var piece = new ThemePiece(lavender, 5);
        lavender.Add(5);
        StateManager.I.Open(new StateNewPiece(piece, "chest"));
    }

    static IEnumerator<Wait> GoHome(Action action, int level = 640, Action<IReadOnlyList<CollectionItemData>>? prepare = null, float seconds = 1.5f,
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
