using System.IO.Compression;

namespace Trillium.Levels;

/// <summary>One level collection. The file is read whole on first use; a level is decoded each time it is asked for. A missing or damaged
/// file is a collection without levels and leaves a line in the log.</summary>
public sealed class LevelDataConverter(string savePath, LevelLog? log = null)
{
    /// <summary>Several times what the built-in collection needs.</summary>
    public const int MaxSize = 16 << 20;

    const int MostLevels = 10_000;

    readonly LevelLog log = log ?? LevelLog.Silent;
    readonly Lock reading = new();
    bool initialized;
    byte[] bytes = [];
    string[] names = [];
    int[] levelOffsets = [];
    int[] levelTable = [];

    public string SavePath { get; } = savePath;

    public int TotalLevelCount
    {
        get
        {
            Initialize();
            return levelTable.Length;
        }
    }

    /// <summary>Reads the file, if nobody has yet. That takes some frames' time, so another thread had better do it ahead.</summary>
    public void Initialize()
    {
        using var turn = reading.EnterScope();
        if (initialized) return;
        initialized = true;
        try
        {
            BuildIndex();
        }
        catch (Exception damage) when (damage is IOException or InvalidDataException or FormatException or UnauthorizedAccessException)
        {
            log.Error($"[Converter] Level collection refused: {SavePath}: {damage.Message}");
            (bytes, levelTable) = ([], []);
        }
    }

    /// <summary>The level at a 0-based index; none outside the collection.</summary>
    public LevelData? GetLevelData(int targetIndex)
    {
        if (targetIndex >= 0 && targetIndex < TotalLevelCount)
            return new LevelReader(bytes, levelOffsets[levelTable[targetIndex]]).ReadLevel(names);
        log.Error("Invalid level index");
        return null;
    }

    /// <summary>What keeps it from taking the place of a collection with this many levels; null when nothing does. All levels are looked at,
    /// which takes a while.</summary>
    public string? FindFault(int former)
    {
        if (TotalLevelCount < former) return $"{TotalLevelCount} levels are fewer than the {former} that are there";
        if (TotalLevelCount > MostLevels) return $"{TotalLevelCount} levels are too many";
        for (var i = 0; i < TotalLevelCount; i++)
            if (LevelRules.Violations(GetLevelData(i)!, i + 1).FirstOrDefault() is { } violation) return $"level {i + 1}: {violation}";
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
        log.Info($"[Converter] uniqueCount: {counts.Levels}, totalLevelCount: {counts.Playable}, stringCount: {counts.Names}");
        names = reader.ReadStrings(counts.Names);
        levelOffsets = new int[counts.Levels];
        var isReadable = new bool[counts.Levels];
        for (var i = 0; i < levelOffsets.Length; i++)
        {
            levelOffsets[i] = reader.Position;
            isReadable[i] = reader.SkipLevel(names.Length);
        }
        levelTable = reader.ReadLevelTable(counts.Playable, counts.Levels);
        ReplaceUnreadable(isReadable);
    }

    /// <summary>A level that is too large costs nobody the others: the one before it is played in its place.</summary>
    void ReplaceUnreadable(bool[] isReadable)
    {
        if (Array.TrueForAll(levelTable, level => isReadable[level])) return;
        var standIn = Array.Find(levelTable, level => isReadable[level]);
        if (!isReadable[standIn]) throw new InvalidDataException("all its levels are too large");
        for (var i = 0; i < levelTable.Length; i++)
        {
            if (isReadable[levelTable[i]]) standIn = levelTable[i];
            else log.Error($"[Converter] Level {i + 1} is too large");
            levelTable[i] = standIn;
        }
    }

    byte[] ReadBytes()
    {
        using var file = File.OpenRead(SavePath);
        if (!SavePath.EndsWith("gz") || !IsGzip(file)) return ReadUpToLimit(file);
        log.Info("[Converter] gzip detected, decompressing...");
        using var unpacked = new GZipStream(file, CompressionMode.Decompress);
        return ReadUpToLimit(unpacked);
    }

    static bool IsGzip(FileStream file)
    {
        Span<byte> start = stackalloc byte[4];
        var isGzip = file.ReadAtLeast(start, start.Length, throwOnEndOfStream: false) == start.Length && start is [0x1F, 0x8B, 0x08, _];
        file.Position = 0;
        return isGzip;
    }

    static byte[] ReadUpToLimit(Stream source)
    {
        var target = new MemoryStream();
        var buffer = new byte[1 << 16];
        while (source.Read(buffer) is > 0 and var count)
        {
            if (target.Length + count > MaxSize) throw new InvalidDataException($"larger than {MaxSize} bytes");
            target.Write(buffer, 0, count);
        }
        return target.ToArray();
    }
}
