using System.IO.Compression;
using System.Text;
using System.Text.Json;
using System.Text.Json.Serialization;
using Trillium.Engine;
using Trillium.Levels;

namespace Trillium.Tests;

public sealed class LevelDataConverterTests : IDisposable
{
    readonly TemporaryFolder folder = new();
    readonly List<string> errors = [];

    public void Dispose() => folder.Dispose();

    [Theory]
    [InlineData("levels.dat", false)]
    [InlineData("levels.datgz", true)]
    [InlineData("levels.datgz", false)] // The extension of a packed file, but unpacked content.
    public void Written_levels_are_read_unchanged(string name, bool isPacked)
    {
        LevelData[] levels = [SmallLevels.CreateRow(6), SmallLevels.CreateWithAllFields()];
        var collection = CreateCollection(name, isPacked ? LevelWriter.Pack(levels) : LevelWriter.Write(levels));

        Assert.Equal(levels.Select(ToJson), Enumerable.Range(0, collection.TotalLevelCount).Select(i => ToJson(collection.GetLevelData(i)!)));
        Assert.Empty(errors);
    }

    /// <summary>Players store and download level collections, so the format must not change.</summary>
    [Fact]
    public void Binary_format_has_not_changed()
    {
        byte[] file =
        [
            .. GetBytes(1, 2, 1), 3, .. Encoding.UTF8.GetBytes("bee"),
            1, .. GetBytes(2, 1, 4, /* kinds */ 1, 0, /* packs */ 0, /* layers */ 1, /* rows */ 1, /* cells */ 2),
            0x0B, 0x43, 0x9C, 0xFF, 0x32, 0x00,
            0x00, 0x00, 0x00, 0x00, 0x00, 0x00,
            .. GetBytes(0, 0), 99,
        ];
        var collection = CreateCollection("levels.dat", file);

        var level = collection.GetLevelData(1)!;
        Assert.NotSame(level, collection.GetLevelData(0));
        Assert.Equal(ToJson(level), ToJson(collection.GetLevelData(0)!));
        Assert.True(level.AutoMoveUp);
        Assert.Equal((2, 1, 4), (level.BottomLayerWidth, level.BottomLayerHeight, level.ElementsPerLevel));
        Assert.Equal(["bee"], level.ObjectID);
        Assert.Empty(level.PackID);
        Assert.Equal([new(true, TileEffectType.Stack, Direction.Up, 3, new(-1, 0.5f)), default], level.Layers[0][0].Cells);
        Assert.Equal(4, level.GetAmountOfFilledCells());
    }

    [Theory]
    [InlineData(-1)]
    [InlineData(1)]
    public void Index_outside_the_collection_returns_null(int index)
    {
        Assert.Null(CreateCollection("levels.dat", LevelWriter.Write([SmallLevels.CreateRow(3)])).GetLevelData(index));
        Assert.Equal(["Invalid level index"], errors);
    }

    [Fact]
    public void Oversized_level_is_replaced_by_another_one()
    {
        var collection = CreateCollection(
            "levels.dat", LevelWriter.Write([SmallLevels.CreateRow(3), SmallLevels.CreateRow(65), SmallLevels.CreateRow(6)]));
        Assert.Equal([3, 3, 6], Enumerable.Range(0, collection.TotalLevelCount).Select(i => collection.GetLevelData(i)!.GetAmountOfFilledCells()));
        Assert.Equal(["[Converter] Level 2 is too large"], errors);
    }

    [Fact]
    public void Collection_with_only_oversized_levels_is_empty()
    {
        Assert.Equal(0, CreateCollection("levels.dat", LevelWriter.Write([SmallLevels.CreateRow(65)])).TotalLevelCount);
        Assert.Contains("too large", Assert.Single(errors));
    }

    [Fact]
    public void File_that_unpacks_to_an_excessive_size_is_rejected()
    {
        var packed = new MemoryStream();
        using (var gzip = new GZipStream(packed, CompressionLevel.Fastest))
            for (var megabyte = 0; megabyte < 40; megabyte++) gzip.Write(new byte[1 << 20]);
        Assert.Equal(0, CreateCollection("levels.datgz", packed.ToArray()).TotalLevelCount);
        Assert.Contains("larger than", Assert.Single(errors));
    }

    /// <summary>A damaged file is either rejected, or all its levels can be read.</summary>
    [Fact]
    public void Damaged_files_cause_no_exception_and_no_large_allocation()
    {
        var valid = LevelWriter.Write([.. Enumerable.Repeat(SmallLevels.CreateWithAllFields(), 20)]);
        var random = new Random(1);
        for (var attempt = 0; attempt < 3000; attempt++)
        {
            var damaged = valid[..(attempt % 3 == 0 ? random.Next(valid.Length) : valid.Length)];
            for (var changes = attempt % 3; changes > 0; changes--) damaged[random.Next(damaged.Length)] = (byte)random.Next(256);
            if (attempt % 5 == 0 && damaged.Length > 12) BitConverter.GetBytes(random.Next()).CopyTo(damaged, random.Next(damaged.Length - 4));

            errors.Clear();
            var before = GC.GetAllocatedBytesForCurrentThread();
            var collection = CreateCollection("levels.dat", damaged);
            for (var i = 0; i < collection.TotalLevelCount; i++) Assert.NotNull(collection.GetLevelData(i));
            Assert.True(GC.GetAllocatedBytesForCurrentThread() - before < 4_000_000);
            Assert.True(collection.TotalLevelCount > 0 || errors.Count > 0 || BitConverter.ToInt32(damaged, 4) == 0);
        }
    }

    LevelDataConverter CreateCollection(string name, byte[] bytes)
    {
        var path = folder.GetPath(name);
        File.WriteAllBytes(path, bytes);
        return new(path, new LevelLog(_ => { }, errors.Add));
    }

    static IEnumerable<byte> GetBytes(params int[] numbers) => numbers.SelectMany(BitConverter.GetBytes);

    static string ToJson(LevelData level) => JsonSerializer.Serialize(level, LevelJson.Default.LevelData);
}

[JsonSourceGenerationOptions(IncludeFields = true)]
[JsonSerializable(typeof(LevelData))]
sealed partial class LevelJson : JsonSerializerContext;
