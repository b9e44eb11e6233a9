namespace Trillium.Levels;

/// <summary>Which level plays at an index, and with which tile kinds and background. What it must know of the player is asked for anew each
/// time; until the game answers, it serves a new player.</summary>
public sealed class LevelDatabase(string contentFolder, LevelLog? log = null)
{
    /// <summary>The easiest levels, which are played once.</summary>
    const int FirstLevels = 19;

    readonly LevelLog log = log ?? LevelLog.Silent;
    TileData[] seasonalTiles = [];

    public TileData[] Tiles { get; } = TileCatalogue.Read(contentFolder);

    /// <summary>In ascending order of the level from which each is used.</summary>
    public IReadOnlyList<BackgroundData> BackgroundData { get; init; } = [];

    public Func<TilePacks> Packs { get; set; } = () => default;
    public Func<SeasonalTiles> Season { get; set; } = () => default;
    public Func<int> CurrentLevel { get; set; } = () => 0;

    /// <summary>A newer collection that was downloaded, if there is one.</summary>
    public Func<LevelDataConverter?> RemoteLevels { get; set; } = () => null;

    public Random Random { get; set; } = Random.Shared;

    /// <summary>The collection that comes with the game.</summary>
    public LevelDataConverter DefaultLevel { get; } =
        new(Path.Combine(contentFolder, "levels", "LevelCollections", "DefaultLevel", "defaultLevels.datgz"), log);

    /// <summary>The level to play at a 0-based index. Past the end the collection goes round, each time without its first levels: lessons come
    /// only once.</summary>
    public LevelData? GetLevelData(int levelIndex)
    {
        var levels = ChooseConverter();
        var count = levels.TotalLevelCount;
        if (count == 0) return levels.GetLevelData(levelIndex);
        if (levelIndex >= count && count > FirstLevels) levelIndex = FirstLevels + (levelIndex - count) % (count - FirstLevels);
        else if (levelIndex < 0 || levelIndex >= count) levelIndex = (int)(((long)levelIndex + FirstLevels) % count);
        return levels.GetLevelData(levelIndex >= 0 ? levelIndex : Random.Next(count));
    }

    /// <summary>The kinds to deal a level with. <paramref name="additionTile"/> makes it harder, or easier when negative.</summary>
    public TileData[] AvailableForLevel(LevelData levelData, int additionTile)
    {
        if (seasonalTiles.Length == 0 || !Season().IsRunning) return AvailableForNormalLevel(levelData, additionTile);
        var kinds = seasonalTiles.ToArray();
        Random.Shuffle(kinds);
        kinds = kinds[..AmountOfKinds(levelData, additionTile, kinds.Length)];
        log.Info($"special---elements per level: {levelData.ElementsPerLevel}, addition tiles: {additionTile}, final elements: {kinds.Length}");
        return kinds;
    }

    public TileData[] AvailableForNormalLevel(LevelData levelData, int additionTile)
    {
        log.Info($"objectId: {Listed(levelData.ObjectID)} | packId: {Listed(levelData.PackID)}");
        var packs = Packs();
        var kinds = Tiles.Where(kind => IsNamed(levelData, kind) || kind.CollectionID <= packs.Unlocked)
            .Concat(Tiles.Where(kind => kind.CollectionID == packs.Unlocked + 1 && !IsNamed(levelData, kind)).Take(packs.UnlockedOfNext))
            .ToArray();
        var count = AmountOfKinds(levelData, additionTile, kinds.Length);
        kinds = Choose(levelData, kinds, count, packs);
        log.Info($"[levelData] ElementsPerLevel: {levelData.ElementsPerLevel}, addition tiles: {additionTile}, final elements: {kinds.Length}");
        log.Info($"[levelData] TotalTiles: {levelData.GetAmountOfFilledCells()}");
        return kinds;
    }

    /// <summary>The last background the player has reached; the first one serves until then.</summary>
    public BackgroundData? GetLastAvailableBackgroundData() =>
        BackgroundData.LastOrDefault(background => background.AvailableFromLevel <= CurrentLevel() + 1) ?? BackgroundData.FirstOrDefault();

    /// <summary>Takes over the pictures of a seasonal theme, one kind each, counted on after the normal kinds.</summary>
    public void InitSeasonalTile(IReadOnlyList<string> pictures)
    {
        if (pictures.Count == 0) return;
        seasonalTiles = [.. pictures.Select((picture, i) => new TileData(Tiles.Length + i, Path.GetFileName(picture), picture, 0))];
    }

    public TileData? GetTutorialLowTile() => GetSeasonalTile(Season().LowTile);

    public TileData? GetTutorialHighTile() => GetSeasonalTile(Season().HighTile);

    TileData? GetSeasonalTile(string? name) => seasonalTiles.FirstOrDefault(kind => kind.IconName == name);

    LevelDataConverter ChooseConverter()
    {
        if (RemoteLevels() is { TotalLevelCount: > 0 } remote)
        {
            log.Info("[Converter] Using remote level data converter");
            return remote;
        }
        log.Info("[Converter] Using default level data converter");
        return DefaultLevel;
    }

    TileData[] Choose(LevelData level, TileData[] kinds, int count, TilePacks packs)
    {
        if (kinds.Length <= count) return kinds;
        if (level.ObjectID.Length > 0 || level.PackID.Length > 0)
        {
            kinds = [.. kinds.OrderByDescending(kind => IsForced(level, kind)).Take(count)];
            Random.Shuffle(kinds);
            return kinds;
        }
        Random.Shuffle(kinds);
        if (!packs.IsPriority) return kinds[..count];
        var newest = packs.Unlocked + (packs.UnlockedOfNext > 0 ? 1 : 0);
        return [.. kinds.OrderByDescending(kind => kind.CollectionID >= newest).Take(count)];
    }

    /// <summary>Whether the level has it dealt even while it is locked. Packs count only where no single kinds are named.</summary>
    static bool IsNamed(LevelData level, TileData kind) =>
        level.ObjectID.Length > 0 ? level.ObjectID.Contains(kind.IconName) : kind.PackID.Any(level.PackID.Contains);

    static bool IsForced(LevelData level, TileData kind) =>
        level.ObjectID.Contains(kind.IconName) || kind.PackID.Any(level.PackID.Contains);

    /// <summary>As many kinds as wished for and as the tiles allow, but never none: a losing streak must not empty the board.</summary>
    static int AmountOfKinds(LevelData level, int additionTile, int candidates) =>
        Math.Min(Math.Max(1, level.ElementsPerLevel + additionTile), Math.Min(candidates, level.GetAmountOfFilledCells() / 3));

    static string Listed(string[] names) => names.Length == 0 ? "None" : string.Join(", ", names);
}
