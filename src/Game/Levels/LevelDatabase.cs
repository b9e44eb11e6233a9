namespace Trillium.Levels;

/// <summary>Chooses the layout, tile kinds and background of levels.</summary>
public sealed class LevelDatabase(string contentFolder, LevelLog? log = null)
{
    /// <summary>Number of easy levels at the beginning. They are skipped when the collection repeats.</summary>
    const int EasyLevelCount = 19;

    readonly LevelLog log = log ?? LevelLog.Silent;
    TileData[] seasonalTiles = [];

    public TileData[] Tiles { get; } = TileCatalogue.Read(contentFolder);

    /// <summary>All backgrounds, in ascending order of the level from which each is used.</summary>
    public IReadOnlyList<BackgroundData> BackgroundData { get; init; } = [];

    /// <summary>Returns the player's progress in unlocking tile packs.</summary>
    public Func<TilePackProgress> Packs { get; set; } = () => default;
    /// <summary>Returns whether the current level uses the season's tiles, and which of them the first lesson shows.</summary>
    public Func<SeasonalTileSettings> Season { get; set; } = () => default;
    /// <summary>Returns the name of a tile kind that the current level must not use; null for none.</summary>
    public Func<string?> ExcludedKind { get; set; } = () => null;
    /// <summary>Returns the player's current level, counted from 0.</summary>
    public Func<int> CurrentLevel { get; set; } = () => 0;

    /// <summary>Returns the downloaded collection, if there is one.</summary>
    public Func<LevelDataConverter?> RemoteLevels { get; set; } = () => null;

    public Random Random { get; set; } = Random.Shared;

    /// <summary>The built-in levels.</summary>
    public LevelDataConverter DefaultLevel { get; } =
        new(Path.Combine(contentFolder, "levels", "LevelCollections", "DefaultLevel", "defaultLevels.datgz"), log);

    /// <summary>Returns the level at an index. After the last level, the collection repeats without the easy levels.</summary>
    public LevelData? GetLevelData(int levelIndex)
    {
        var levels = ChooseCollection();
        var count = levels.TotalLevelCount;
        if (count == 0) return levels.GetLevelData(levelIndex);
        if (levelIndex >= count && count > EasyLevelCount) levelIndex = EasyLevelCount + (levelIndex - count) % (count - EasyLevelCount);
        else if (levelIndex < 0 || levelIndex >= count) levelIndex = (int)(((long)levelIndex + EasyLevelCount) % count);
        return levels.GetLevelData(levelIndex >= 0 ? levelIndex : Random.Next(count));
    }

    /// <summary>Returns the tile kinds for a level. <paramref name="kindCountChange"/> is added to their usual number.</summary>
    public TileData[] AvailableForLevel(LevelData levelData, int kindCountChange)
    {
        if (seasonalTiles.Length == 0 || !Season().IsInUse) return AvailableForNormalLevel(levelData, kindCountChange);
        var kinds = RemoveExcludedKind(seasonalTiles);
        Random.Shuffle(kinds);
        kinds = kinds[..GetKindCount(levelData, kindCountChange, kinds.Length)];
        log.Info($"special---elements per level: {levelData.ElementsPerLevel}, addition tiles: {kindCountChange}, final elements: {kinds.Length}");
        return kinds;
    }

    /// <summary>Returns tile kinds for a level, chosen from the unlocked ones and those that the level asks for. Ignores the season's
    /// tiles.</summary>
    public TileData[] AvailableForNormalLevel(LevelData levelData, int kindCountChange)
    {
        log.Info($"objectId: {Join(levelData.ObjectID)} | packId: {Join(levelData.PackID)}");
        var packs = Packs();
        var kinds = RemoveExcludedKind(Tiles.Where(kind => IsRequested(levelData, kind) || kind.CollectionID <= packs.Unlocked)
            .Concat(Tiles.Where(kind => kind.CollectionID == packs.Unlocked + 1 && !IsRequested(levelData, kind)).Take(packs.UnlockedKindsOfNext)));
        var count = GetKindCount(levelData, kindCountChange, kinds.Length);
        kinds = ChooseKinds(levelData, kinds, count, packs);
        log.Info($"[levelData] ElementsPerLevel: {levelData.ElementsPerLevel}, addition tiles: {kindCountChange}, final elements: {kinds.Length}");
        log.Info($"[levelData] TotalTiles: {levelData.GetAmountOfFilledCells()}");
        return kinds;
    }

    /// <summary>Returns the latest background that the player has reached, or else the first one.</summary>
    public BackgroundData? GetLastAvailableBackgroundData() =>
        BackgroundData.LastOrDefault(background => background.AvailableFromLevel <= CurrentLevel() + 1) ?? BackgroundData.FirstOrDefault();

    /// <summary>Creates a tile kind for each picture of a seasonal theme.</summary>
    public void InitSeasonalTile(IReadOnlyList<string> pictures)
    {
        if (pictures.Count == 0) return;
        seasonalTiles = [.. pictures.Select((picture, i) => new TileData(Tiles.Length + i, Path.GetFileName(picture), picture, 0))];
    }

    /// <summary>Returns the season's tile for the lower row of the first level; null for none.</summary>
    public TileData? GetTutorialLowTile() => GetSeasonalTile(Season().LowTileName);

    /// <summary>Returns the season's tile for the upper row of the first level; null for none.</summary>
    public TileData? GetTutorialHighTile() => GetSeasonalTile(Season().HighTileName);

    TileData? GetSeasonalTile(string? name) => seasonalTiles.FirstOrDefault(kind => kind.IconName == name);

    LevelDataConverter ChooseCollection()
    {
        if (RemoteLevels() is { TotalLevelCount: > 0 } remote)
        {
            log.Info("[Converter] Using remote level data converter");
            return remote;
        }
        log.Info("[Converter] Using default level data converter");
        return DefaultLevel;
    }

    TileData[] RemoveExcludedKind(IEnumerable<TileData> kinds)
    {
        var excludedName = ExcludedKind();
        return [.. kinds.Where(kind => kind.IconName != excludedName)];
    }

    TileData[] ChooseKinds(LevelData level, TileData[] kinds, int count, TilePackProgress packs)
    {
        if (kinds.Length <= count) return kinds;
        if (level.ObjectID.Length > 0 || level.PackID.Length > 0)
        {
            kinds = [.. kinds.OrderByDescending(kind => IsPreferred(level, kind)).Take(count)];
            Random.Shuffle(kinds);
            return kinds;
        }
        Random.Shuffle(kinds);
        if (!packs.IsPriority) return kinds[..count];
        var newestPack = packs.Unlocked + (packs.UnlockedKindsOfNext > 0 ? 1 : 0);
        return [.. kinds.OrderByDescending(kind => kind.CollectionID >= newestPack).Take(count)];
    }

    /// <summary>Whether the level asks for this tile kind, which can then be used even if it is locked.</summary>
    static bool IsRequested(LevelData level, TileData kind) =>
        level.ObjectID.Length > 0 ? level.ObjectID.Contains(kind.IconName) : kind.PackID.Any(level.PackID.Contains);

    /// <summary>Whether the level names this tile kind or its pack, so that the kind is chosen first.</summary>
    static bool IsPreferred(LevelData level, TileData kind) => level.ObjectID.Contains(kind.IconName) || kind.PackID.Any(level.PackID.Contains);

    static int GetKindCount(LevelData level, int kindCountChange, int availableKindCount) =>
        Math.Min(Math.Max(1, level.ElementsPerLevel + kindCountChange), Math.Min(availableKindCount, level.GetAmountOfFilledCells() / 3));

    static string Join(string[] names) => names.Length == 0 ? "None" : string.Join(", ", names);
}
