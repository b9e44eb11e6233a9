using System.IO.Compression;

namespace Trillium.Levels;

/// <summary>Reads levels from a collection file. A missing or damaged file counts as a collection without levels.</summary>
public sealed class LevelDataConverter(string filePath, LevelLog? log = null)
{
    /// <summary>Maximum size of the decompressed file in bytes.</summary>
    public const int MaxBytes = 16 << 20;

    const int MaxLevels = 10_000;

    readonly LevelLog log = log ?? LevelLog.Silent;
    readonly Lock loadLock = new();
    bool isInitialized;
    byte[] bytes = [];
    /// <summary>Names of tile kinds and packs. Levels refer to them by index.</summary>
    string[] names = [];
    /// <summary>Position of each stored level in the decompressed file, in bytes.</summary>
    int[] levelOffsets = [];
    /// <summary>Index of the stored level for each playable level. Several playable levels can share one.</summary>
    int[] levelTable = [];

    /// <summary>Path of the collection file, which is only read.</summary>
    public string SavePath { get; } = filePath;

    public int TotalLevelCount
    {
        get
        {
            Initialize();
            return levelTable.Length;
        }
    }

    /// <summary>Reads the file if this has not been done yet. Slow: call this method on a background thread before the levels are needed.</summary>
    public void Initialize()
    {
        using var scope = loadLock.EnterScope();
        if (isInitialized) return;
        isInitialized = true;
        try
        {
            BuildIndex();
        }
        catch (Exception error) when (error is IOException or InvalidDataException or FormatException or UnauthorizedAccessException)
        {
            log.Error($"[Converter] Level collection refused: {SavePath}: {error.Message}");
            (bytes, levelTable) = ([], []);
        }
    }

    /// <summary>Returns the level at an index, or null outside the collection.</summary>
    public LevelData? GetLevelData(int targetIndex)
    {
        if (targetIndex >= 0 && targetIndex < TotalLevelCount)
            return new LevelReader(bytes, levelOffsets[levelTable[targetIndex]]).ReadLevel(names);
        log.Error("Invalid level index");
        return null;
    }

    /// <summary>Returns why this collection cannot replace one with <paramref name="currentCount"/> levels; null if it can.</summary>
    public string? FindError(int currentCount)
    {
        if (TotalLevelCount == 0) return "the address or path leads to no collection of levels, or to a damaged one";
        if (TotalLevelCount < currentCount) return $"there are {TotalLevelCount}, fewer than the game's {currentCount}";
        if (TotalLevelCount > MaxLevels) return $"there are {TotalLevelCount}, more than {MaxLevels}";
        for (var i = 0; i < TotalLevelCount; i++)
            if (LevelValidator.FindViolations(GetLevelData(i)!, i + 1).FirstOrDefault() is { } violation) return $"level {i + 1}: {violation}";
        return null;
    }

    void BuildIndex()
    {
        if (!File.Exists(SavePath))
        {
            log.Error("[Converter] File not found: " + SavePath);
            return;
        }
        log.Info("[Converter] savePath: " + SavePath);
        bytes = ReadBytes();
        var reader = new LevelReader(bytes);
        var counts = reader.ReadHeader();
        log.Info($"[Converter] uniqueCount: {counts.LevelCount}, totalLevelCount: {counts.PlayableCount}, stringCount: {counts.NameCount}");
        names = reader.ReadStrings(counts.NameCount);
        levelOffsets = new int[counts.LevelCount];
        var isReadable = new bool[counts.LevelCount];
        for (var i = 0; i < levelOffsets.Length; i++)
        {
            levelOffsets[i] = reader.Position;
            isReadable[i] = reader.SkipLevel(names.Length);
        }
        levelTable = reader.ReadLevelTable(counts.PlayableCount, counts.LevelCount);
        ReplaceUnreadable(isReadable);
    }

    /// <summary>Replaces levels that are too large by others, so that the rest of the collection can be used.</summary>
    void ReplaceUnreadable(bool[] isReadable)
    {
        if (Array.TrueForAll(levelTable, levelIndex => isReadable[levelIndex])) return;
        var replacement = Array.Find(levelTable, levelIndex => isReadable[levelIndex]);
        if (!isReadable[replacement]) throw new InvalidDataException("all its levels are too large");
        for (var i = 0; i < levelTable.Length; i++)
        {
            if (isReadable[levelTable[i]]) replacement = levelTable[i];
            else log.Error($"[Converter] Level {i + 1} is too large");
            levelTable[i] = replacement;
        }
    }

    byte[] ReadBytes()
    {
        using var file = File.OpenRead(SavePath);
        if (!SavePath.EndsWith("gz") || !IsGzip(file)) return ReadAll(file);
        log.Info("[Converter] gzip detected, decompressing...");
        using var unpacked = new GZipStream(file, CompressionMode.Decompress);
        return ReadAll(unpacked);
    }

    static bool IsGzip(FileStream file)
    {
        Span<byte> start = stackalloc byte[4];
        var isGzip = file.ReadAtLeast(start, start.Length, throwOnEndOfStream: false) == start.Length && start is [0x1F, 0x8B, 0x08, _];
        file.Position = 0;
        return isGzip;
    }

    static byte[] ReadAll(Stream source)
    {
        var target = new MemoryStream();
        var buffer = new byte[1 << 16];
        while (source.Read(buffer) is > 0 and var count)
        {
            if (target.Length + count > MaxBytes) throw new InvalidDataException($"larger than {MaxBytes} bytes");
            target.Write(buffer, 0, count);
        }
        return target.ToArray();
    }
}
