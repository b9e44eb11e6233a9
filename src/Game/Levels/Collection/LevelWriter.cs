using System.IO.Compression;

namespace Trillium.Levels;

/// <summary>Writes level collections for <see cref="LevelDataConverter"/>.</summary>
public static class LevelWriter
{
    /// <summary>Returns a compressed collection with these levels.</summary>
    public static byte[] Pack(IReadOnlyList<LevelData> levels)
    {
        using var packed = new MemoryStream();
        using (var gzip = new GZipStream(packed, CompressionLevel.SmallestSize)) gzip.Write(Write(levels));
        return packed.ToArray();
    }

    /// <summary>Returns an uncompressed collection with these levels.</summary>
    public static byte[] Write(IReadOnlyList<LevelData> levels)
    {
        var names = levels.SelectMany(level => level.ObjectID.Concat(level.PackID)).Distinct().ToList();
        var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        writer.Write(levels.Count);
        writer.Write(levels.Count);
        writer.Write(names.Count);
        names.ForEach(writer.Write);
        foreach (var level in levels) WriteLevel(writer, level, names);
        for (var i = 0; i < levels.Count; i++) writer.Write(i);
        return stream.ToArray();
    }

    static void WriteLevel(BinaryWriter writer, LevelData level, List<string> names)
    {
        writer.Write(level.AutoMoveUp);
        writer.Write(level.BottomLayerWidth);
        writer.Write(level.BottomLayerHeight);
        writer.Write(level.ElementsPerLevel);
        foreach (var list in (string[][])[level.ObjectID, level.PackID])
        {
            writer.Write(list.Length);
            foreach (var name in list) writer.Write(names.IndexOf(name));
        }
        writer.Write(level.Layers.Length);
        foreach (var layer in level.Layers)
        {
            writer.Write(layer.Rows.Length);
            foreach (var row in layer.Rows)
            {
                writer.Write(row.Cells.Length);
                foreach (var cell in row.Cells) WriteCell(writer, cell);
            }
        }
    }

    static void WriteCell(BinaryWriter writer, CellData cell)
    {
        writer.Write((byte)((cell.IsFilled ? 1 : 0) | ((int)cell.Effect & 0x0F) << 1 | (int)cell.EffectDirection << 5));
        writer.Write((byte)(cell.StackCount & 0x3F));
        writer.Write((short)MathF.Round(cell.Offset.X * 100));
        writer.Write((short)MathF.Round(cell.Offset.Y * 100));
    }
}
