using System.IO.Compression;
using System.Numerics;

namespace Trillium.Levels;

/// <summary>Parses a level collection. Validates each count, so that a damaged file cannot allocate much memory.</summary>
sealed class LevelReader(byte[] bytes, int position = 0)
{
    /// <summary>Size of a cell in bytes.</summary>
    public const int CellSize = 6;

    /// <summary>Maximum number of layers, rows and columns of a level, and of names in a collection.</summary>
    const int MaxSide = 64, MaxNames = 4096;

    const int MinLevelBytes = 25;

    readonly BinaryReader reader = new(new MemoryStream(bytes) { Position = position });

    /// <summary>Returns the first level of a collection that <see cref="LevelWriter.Pack"/> has compressed.</summary>
    public static LevelData Unpack(byte[] packed)
    {
        using var gzip = new GZipStream(new MemoryStream(packed), CompressionMode.Decompress);
        var content = new MemoryStream();
        gzip.CopyTo(content);
        var level = new LevelReader(content.ToArray());
        return level.ReadLevel(level.ReadStrings(level.ReadHeader().NameCount));
    }

    public int Position => (int)reader.BaseStream.Position;

    /// <summary>Reads the numbers of stored levels, playable levels and names. Each playable level refers to a stored one.</summary>
    public (int LevelCount, int PlayableCount, int NameCount) ReadHeader()
    {
        int[] counts = [reader.ReadInt32(), reader.ReadInt32(), reader.ReadInt32()];
        return (ValidateCount(counts[0], MinLevelBytes), ValidateCount(counts[1], sizeof(int)), ValidateCount(counts[2], 1, MaxNames));
    }

    public string[] ReadStrings(int count) => ReadMany(count, reader.ReadString);

    public int[] ReadLevelTable(int count, int levelCount) => ReadMany(count, () => ReadIndex(levelCount));

    /// <summary>Skips a level. Returns whether it is small enough to be read.</summary>
    public bool SkipLevel(int nameCount)
    {
        var longestSide = 0;
        Skip(1 + 3 * sizeof(int));
        for (var listIndex = 0; listIndex < 2; listIndex++)
            for (var namesLeft = ReadCount(sizeof(int), MaxNames); namesLeft > 0; namesLeft--) ReadIndex(nameCount);
        for (var layersLeft = ReadSideLength(sizeof(int)); layersLeft > 0; layersLeft--)
            for (var rowsLeft = ReadSideLength(sizeof(int)); rowsLeft > 0; rowsLeft--)
                Skip(ReadSideLength(CellSize) * CellSize);
        return longestSide <= MaxSide;

        int ReadSideLength(int minItemBytes)
        {
            var count = ReadCount(minItemBytes, int.MaxValue);
            longestSide = Math.Max(longestSide, count);
            return count;
        }
    }

    public LevelData ReadLevel(string[] names) => new()
    {
        AutoMoveUp = reader.ReadByte() != 0,
        BottomLayerWidth = reader.ReadInt32(),
        BottomLayerHeight = reader.ReadInt32(),
        ElementsPerLevel = reader.ReadInt32(),
        ObjectID = ReadNames(names),
        PackID = ReadNames(names),
        Layers = ReadMany(ReadCount(sizeof(int), MaxSide), ReadLayer),
    };

    string[] ReadNames(string[] names) => ReadMany(ReadCount(sizeof(int), MaxNames), () => names[ReadIndex(names.Length)]);

    Layer ReadLayer() => new(ReadMany(ReadCount(sizeof(int), MaxSide), ReadRow));

    LayerRow ReadRow() => new(ReadMany(ReadCount(CellSize, MaxSide), ReadCell));

    CellData ReadCell()
    {
        var (firstByte, secondByte) = (reader.ReadByte(), reader.ReadByte());
        return new(
            IsFilled: (firstByte & 1) != 0,
            Effect: (TileEffectType)(firstByte >> 1 & 0x0F),
            EffectDirection: (Direction)(firstByte >> 5),
            StackCount: secondByte & 0x3F,
            Offset: new Vector2(reader.ReadInt16(), reader.ReadInt16()) * 0.01f);
    }

    int ReadCount(int minItemBytes, int max) => ValidateCount(reader.ReadInt32(), minItemBytes, max);

    int ReadIndex(int count)
    {
        var index = reader.ReadInt32();
        return index >= 0 && index < count ? index : throw new InvalidDataException($"entry {index} of {count} at byte {Position}");
    }

    int ValidateCount(int count, int minItemBytes, int max = int.MaxValue) =>
        count >= 0 && count <= max && (long)count * minItemBytes <= bytes.Length - Position
            ? count
            : throw new InvalidDataException($"count {count} at byte {Position}");

    void Skip(int count)
    {
        if (count > bytes.Length - Position) throw new EndOfStreamException();
        reader.BaseStream.Position += count;
    }

    static T[] ReadMany<T>(int count, Func<T> read)
    {
        var items = new T[count];
        for (var i = 0; i < count; i++) items[i] = read();
        return items;
    }
}
