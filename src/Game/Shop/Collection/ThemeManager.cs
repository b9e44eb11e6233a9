using System.Globalization;
using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Shop;

/// <summary>The player's pictures: which pieces were found, and the place that was chosen to play in. The first one needs no pieces; in a season
/// it wears the season's dress.</summary>
public sealed class ThemeManager : IPlaceChoice
{
    const string DailyKey = "DailyTheme";

    static readonly Stored<string> saved = new("CollectionTheme", "", Fate.Pieces);
    static readonly Stored<int> dailyAmount = new("DailyThemeAmount", 0, Fate.Account);
    /// <summary>A season begins in its own dress. What the player had chosen before comes back with its end.</summary>
    static readonly Stored<string> dressedFor = new("ThemeSeason", "", Fate.Account);
    static readonly Stored<int> beforeSeason = new("ThemeBeforeSeason", 0, Fate.Account);

    /// <summary>In percent, by how many pieces the day has brought already.</summary>
    static readonly (float From, int[] Chances)[] chances = [(0.75f, [30, 2, 1]), (0.5f, [40, 5, 2]), (0, [70, 10, 5])];

    public ThemeManager()
    {
        var words = saved.Value.Split(',');
        for (var i = 0; i < Items.Count && i < words.Length; i++)
            if (int.TryParse(words[i], CultureInfo.InvariantCulture, out var data)) Items[i].SaveData = data;
        Items[0].IsCollect = true;
        FindNext();
        DressForSeason();
    }

    public static ThemeManager I => Game.Current.Get(() => new ThemeManager());

    /// <summary>What the player has of them is stored by their order: new ones come last.</summary>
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

    /// <summary>A finished picture whose reward waits.</summary>
    public CollectionItemData? Claimable => Items.FirstOrDefault(item => item.Status == ThemeStatus.Complete);

    public Place Home => Selected.Place;

    public Place? OfLevel(int level) => Selected == Items[0] ? SpecialThemeManager.I.GetPlace(level) : Selected.Place;

    public void Select(CollectionItemData item)
    {
        if (!item.IsCollect) return;
        beforeSeason.Delete();
        GameData.SetThemeSelected(Items.ToList().IndexOf(item));
        // Whoever shows a place looks again.
        Places.I.Choice = this;
        Track("background_select", item);
    }

    /// <summary>Gives the reward of a finished picture and opens the place; false when that was done, or it is not finished.</summary>
    public bool Claim(CollectionItemData item)
    {
        if (item.Status != ThemeStatus.Complete) return false;
        item.IsCollect = true;
        item.Reward.Grant("collection");
        Save();
        Track("background_complete", item);
        return true;
    }

    /// <summary>A piece that lies in the chest this time, and is the player's from now on; null for none. The first of a day is likely, each
    /// further one less so, and the last ones are rare.</summary>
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
        var share = 1 - missing.Length / (float)(open.Length * CollectionItemData.Pieces);
        var chance = chances.First(each => share >= each.From).Chances[Math.Clamp(dailyAmount.Value, 0, 2)];
        if (Game.Current.Random.Next(100) >= chance) return null;

        var piece = missing[Game.Current.Random.Next(missing.Length)];
        piece.Theme.Add(piece.Index);
        dailyAmount.Value++;
        Save();
        return piece;
    }

    /// <summary>Gives this many pieces of a picture, for those who test the game.</summary>
    public void Fill(CollectionItemData item, int pieces)
    {
        foreach (var piece in item.MissingPieces.Take(pieces).ToArray()) item.Add(piece);
        Save();
    }

    internal static void Track(string name, CollectionItemData item) =>
        ITracking.I?.TrackEvent(name, ("product_id", item.ThemeTitle.ToLowerInvariant()));

    void Save()
    {
        saved.Value = string.Join(',', Items.Select(item => item.SaveData));
        FindNext();
    }

    /// <summary>Who plays little has a picture together long before the level that opens the next one.</summary>
    void FindNext()
    {
        for (var i = 2; i < Items.Count; i++) Items[i].IsNext = Items[i - 1].IsWhole && (i == 2 || Items[i - 1].IsNext);
    }

    /// <summary>Once for each season, so that the player can choose otherwise.</summary>
    static void DressForSeason()
    {
        var season = SpecialThemeManager.I.CurrentTheme?.Folder ?? "";
        if (dressedFor.Value == season) return;
        if (beforeSeason.Exists && GameData.GetThemeSelected() == 0) GameData.SetThemeSelected(beforeSeason.Value);
        beforeSeason.Delete();
        if (season.Length > 0 && GameData.GetThemeSelected() != 0)
        {
            beforeSeason.Value = GameData.GetThemeSelected();
            GameData.SetThemeSelected(0);
        }
        dressedFor.Value = season;
    }
}
