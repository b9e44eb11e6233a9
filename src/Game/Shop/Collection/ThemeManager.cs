using System.Globalization;
using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Shop;

/// <summary>Manages the player's pictures: the collected pieces, and the place that was selected to play in. The first picture needs no pieces;
/// during a special season it shows that season's place.</summary>
public sealed class ThemeManager : IPlaceOverride
{
    /// <summary>Storage key of the day to which the number of pieces found today belongs.</summary>
    const string DailyKey = "DailyTheme";

    static readonly Stored<string> saved = new("CollectionTheme", "", StorageScope.Pieces);
    static readonly Stored<int> dailyAmount = new("DailyThemeAmount", 0, StorageScope.Account);
    /// <summary>Special season whose place was selected automatically, and the player's selection before it, which is restored afterwards.</summary>
    static readonly Stored<string> selectedSeason = new("ThemeSeason", "", StorageScope.Account);
    static readonly Stored<int> selectionBeforeSeason = new("ThemeBeforeSeason", 0, StorageScope.Account);

    /// <summary>Chances of finding a piece in percent, by the fraction of pieces collected and by the number of pieces found today.</summary>
    static readonly (float MinFraction, int[] Chances)[] chances = [(0.75f, [30, 2, 1]), (0.5f, [40, 5, 2]), (0, [70, 10, 5])];

    public ThemeManager()
    {
        var words = saved.Value.Split(',');
        for (var i = 0; i < Items.Count && i < words.Length; i++)
            if (int.TryParse(words[i], CultureInfo.InvariantCulture, out var data)) Items[i].SaveData = data;
        Items[0].IsCollect = true;
        UpdateIsNext();
        SelectSeasonPlace();
    }

    public static ThemeManager I => Game.Current.Get(() => new ThemeManager());

    /// <summary>All pictures. The player's pieces are stored in this order, so add new pictures at the end.</summary>
    public IReadOnlyList<CollectionItemData> Items { get; } =
    [
        new(SpecialThemeManager.I.CurrentTheme?.ThemeDefaultName ?? "Flower House", SpecialThemeManager.I.Home ?? Scenery.Garden, 0, default),
        new("Trillium Glade", Scenery.Glade, 8, Reward.Coins(300)),
        new("Lily Pond", Scenery.Pond, 80, new(BoosterType.Hint.Reward, 3)),
        new("Lavender Fields", Scenery.Lavender, 180, Reward.Coins(500)),
        new("Apple Orchard", Scenery.Orchard, 300, new(BoosterType.Shuffle.Reward, 3)),
        new("Fern Falls", Scenery.Waterfall, 440, Reward.Coins(600)),
        new("Autumn Wood", Scenery.Autumn, 600, new(BoosterType.ExtraBox.Reward, 3)),
        new("Cherry Blossoms", Scenery.Blossom, 800, Reward.Coins(800)),
        new("Snowy Village", Scenery.Snow, 1050, new(BoosterType.TileReturn.Reward, 5)),
        new("Lantern Night", Scenery.Night, 1350, Reward.Coins(1000)),
        new("Sunflower Hill", Scenery.Sunflowers, 1600, new(BoosterType.Hint.Reward, 5)),
        new("Lighthouse Bay", Scenery.Lighthouse, 1850, Reward.Coins(1200)),
        new("Market Square", Scenery.Market, 2100, new(BoosterType.Shuffle.Reward, 5)),
        new("Coral Garden", Scenery.Coral, 2400, Reward.Coins(1400)),
        new("Mountain Meadow", Scenery.Alps, 2700, new(BoosterType.ExtraBox.Reward, 5)),
        new("Desert Oasis", Scenery.Oasis, 3000, Reward.Coins(1600)),
    ];

    /// <summary>The place that the player has chosen.</summary>
    public CollectionItemData Selected =>
        GameData.GetThemeSelected() is var index && index >= 0 && index < Items.Count && Items[index].IsCollect ? Items[index] : Items[0];

    /// <summary>A complete picture whose reward was not claimed yet; null if there is none.</summary>
    public CollectionItemData? Claimable => Items.FirstOrDefault(item => item.Status == ThemeStatus.Complete);

    public Place Home => Selected.Place;

    public Place? FindForLevel(int level) => Selected == Items[0] ? SpecialThemeManager.I.GetPlace(level) : Selected.Place;

    public void Select(CollectionItemData item)
    {
        if (!item.IsCollect) return;
        selectionBeforeSeason.Delete();
        GameData.SetThemeSelected(Items.ToList().IndexOf(item));
        // Notifies everything that shows the place.
        Places.I.Override = this;
        Track("background_select", item);
    }

    /// <summary>Grants the reward of a complete picture and unlocks its place. Returns false if it is incomplete or was already claimed.</summary>
    public bool Claim(CollectionItemData item)
    {
        if (item.Status != ThemeStatus.Complete) return false;
        item.IsCollect = true;
        item.Reward.Grant("collection");
        Save();
        Track("background_complete", item);
        return true;
    }

    /// <summary>Draws at random whether a chest contains a piece, and stores it. Returns null for none. Each further piece on a day is less likely,
    /// and so are the last missing pieces.</summary>
    public ThemePiece? Draw()
    {
        var open = Items.Skip(1).Where(item => item.Status != ThemeStatus.Lock).ToArray();
        var missing = open.SelectMany(item => item.MissingPieces.Select(piece => new ThemePiece(item, piece))).ToArray();
        if (missing.Length == 0) return null;
        if (TimeServerManager.Throttle.IsNewDay(DailyKey))
        {
            TimeServerManager.Throttle.Mark(DailyKey);
            dailyAmount.Value = 0;
        }
        var collectedFraction = 1 - missing.Length / (float)(open.Length * CollectionItemData.Pieces);
        var chance = chances.First(each => collectedFraction >= each.MinFraction).Chances[Math.Clamp(dailyAmount.Value, 0, 2)];
        if (Game.Current.Random.Next(100) >= chance) return null;

        var piece = missing[Game.Current.Random.Next(missing.Length)];
        piece.Theme.Add(piece.Index);
        dailyAmount.Value++;
        Save();
        return piece;
    }

    /// <summary>Adds a number of missing pieces to a picture. For testers.</summary>
    public void AddPieces(CollectionItemData item, int pieces)
    {
        foreach (var piece in item.MissingPieces.Take(pieces).ToArray()) item.Add(piece);
        Save();
    }

    internal static void Track(string name, CollectionItemData item) =>
        ITracking.I?.TrackEvent(name, ("product_id", item.ThemeTitle.ToLowerInvariant()));

    void Save()
    {
        saved.Value = string.Join(',', Items.Select(item => item.SaveData));
        UpdateIsNext();
    }

    /// <summary>Unlocks the next picture early: players who play few levels complete a picture long before the level of the next one.</summary>
    void UpdateIsNext()
    {
        for (var i = 2; i < Items.Count; i++) Items[i].IsNext = Items[i - 1].HasAllPieces && (i == 2 || Items[i - 1].IsNext);
    }

    /// <summary>Selects the season's place once per season, so that the player can still change it.</summary>
    static void SelectSeasonPlace()
    {
        var season = SpecialThemeManager.I.CurrentTheme?.Folder ?? "";
        if (selectedSeason.Value == season) return;
        if (selectionBeforeSeason.Exists && GameData.GetThemeSelected() == 0) GameData.SetThemeSelected(selectionBeforeSeason.Value);
        selectionBeforeSeason.Delete();
        if (season.Length > 0 && GameData.GetThemeSelected() != 0)
        {
            selectionBeforeSeason.Value = GameData.GetThemeSelected();
            GameData.SetThemeSelected(0);
        }
        selectedSeason.Value = season;
    }
}
