using System.Globalization;
using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Shop;

/// <summary>Manages the picture collection: the pieces that the player has found, and the picture whose place is used as background.</summary>
public sealed class ThemeManager : IPlaceOverride
{
    static readonly Stored<string> savedPictures = new("CollectionTheme", "", StorageScope.Pieces);
    /// <summary>Counts the pieces found today. Their number is not limited, but each makes the next one rarer.</summary>
    static readonly DailyAllowance dailyPieces = new("DailyThemeAmount", "DailyTheme", () => int.MaxValue);

    /// <summary>The special season in which an earlier version of the game was last started; empty if there was none.</summary>
    static readonly Stored<string> legacySeason = new("ThemeSeason", "", StorageScope.Account);
    /// <summary>The player's selection, which earlier versions replaced by the first picture during a special season.</summary>
    static readonly Stored<int> legacySelection = new("ThemeBeforeSeason", 0, StorageScope.Account, follows: GameData.ThemeSelectionKey);

    /// <summary>Chances in percent that a chest contains a piece, by the fraction of pieces collected and by the number of pieces found
    /// today.</summary>
    static readonly (float MinFraction, int[] Chances)[] chances = [(0.75f, [30, 2, 1]), (0.5f, [40, 5, 2]), (0, [70, 10, 5])];

    public ThemeManager()
    {
        Load();
        MigrateSelection();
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

    /// <summary>The picture whose place is the background of the home screen. During a special season it is the first one, until the player selects
    /// another.</summary>
    public CollectionItemData Selected
    {
        get
        {
            if (SpecialThemeManager.I.HasSeasonBegunSince(GameData.ThemeSelectedAt)) return Items[0];
            var index = legacySelection.Exists ? legacySelection.Value : GameData.GetThemeSelected();
            return index >= 0 && index < Items.Count && Items[index].IsCollect ? Items[index] : Items[0];
        }
    }

    /// <summary>A complete picture whose reward was not claimed yet; null if there is none.</summary>
    public CollectionItemData? ClaimableItem => Items.FirstOrDefault(item => item.Status == ThemeStatus.Complete);

    public Place Home => Selected.Place;

    public Place? FindForLevel(int level) => Selected == Items[0] ? SpecialThemeManager.I.GetPlace(level) : Selected.Place;

    public void Select(CollectionItemData item)
    {
        if (!item.IsCollect) return;
        legacySelection.Delete();
        GameData.SetThemeSelected(Items.ToList().IndexOf(item));
        // Set the override again, although it is the same object: this notifies everything that shows the place.
        Places.I.Override = this;
        Track("background_select", item);
    }

    /// <summary>Grants the reward of a complete picture and unlocks its place. Returns false if there is nothing to claim.</summary>
    public bool Claim(CollectionItemData item)
    {
        // Changes of other devices may have been merged since the pictures were loaded.
        Load();
        if (item.Status != ThemeStatus.Complete) return false;
        item.IsCollect = true;
        item.Reward.Grant("collection");
        Save();
        Track("background_complete", item);
        return true;
    }

    /// <summary>Draws at random whether a chest contains a piece, and stores the piece. Returns null if there is none.</summary>
    public ThemePiece? DrawPiece()
    {
        // Pieces found on other devices may have been merged since the pictures were loaded.
        Load();
        var unlockedPictures = Items.Skip(1).Where(item => item.Status != ThemeStatus.Lock).ToArray();
        var missingPieces = unlockedPictures.SelectMany(item => item.MissingPieceIndices.Select(piece => new ThemePiece(item, piece))).ToArray();
        if (missingPieces.Length == 0) return null;
        var collectedFraction = 1 - missingPieces.Length / (float)(unlockedPictures.Length * CollectionItemData.PieceCount);
        var chance = chances.First(each => collectedFraction >= each.MinFraction).Chances[Math.Clamp(dailyPieces.Used, 0, 2)];
        if (Game.Current.Random.Next(100) >= chance) return null;

        var piece = missingPieces[Game.Current.Random.Next(missingPieces.Length)];
        piece.Theme.Add(piece.Index);
        dailyPieces.Use();
        Save();
        return piece;
    }

    /// <summary>Adds a number of missing pieces to a picture. For testers.</summary>
    public void AddPieces(CollectionItemData item, int count)
    {
        foreach (var pieceIndex in item.MissingPieceIndices.Take(count).ToArray()) item.Add(pieceIndex);
        Save();
    }

    internal static void Track(string name, CollectionItemData item) =>
        ITracking.I?.TrackEvent(name, ("product_id", item.ThemeTitle.ToLowerInvariant()));

    void Load()
    {
        var savedTexts = savedPictures.Value.Split(',');
        for (var i = 0; i < Items.Count; i++)
            Items[i].SaveData = int.TryParse(savedTexts.ElementAtOrDefault(i), CultureInfo.InvariantCulture, out var data) ? data : 0;
        Items[0].IsCollect = true;
        UpdateEarlyUnlocks();
    }

    void Save()
    {
        savedPictures.Value = string.Join(',', Items.Select(item => item.SaveData));
        UpdateEarlyUnlocks();
    }

    /// <summary>Unlocks each picture whose previous pictures are all complete, even if the player's level is too low.</summary>
    void UpdateEarlyUnlocks()
    {
        for (var i = 2; i < Items.Count; i++) Items[i].IsUnlockedEarly = Items[i - 1].HasAllPieces && (i == 2 || Items[i - 1].IsUnlockedEarly);
    }

    /// <summary>Keeps a picture that was selected with an earlier version of the game in the current season.</summary>
    static void MigrateSelection()
    {
        if (GameData.ThemeSelectedAt == default && !legacySelection.Exists && GameData.GetThemeSelected() != 0
            && SpecialThemeManager.I.CurrentTheme?.Folder == legacySeason.Value)
            GameData.SetThemeSelected(GameData.GetThemeSelected());
    }
}
