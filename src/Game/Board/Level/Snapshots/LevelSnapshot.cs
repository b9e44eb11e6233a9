using System.Numerics;
using System.Text.Json;
using System.Text.Json.Serialization;
using Trillium.App;
using Trillium.Engine;
using Trillium.Levels;

namespace Trillium.Board;

/// <summary>A level as it lies on the table. It is kept with every tile that is taken, so that whoever closes the game finds it again as it
/// was, with all that was paid for it.</summary>
public sealed record KeptLevel
{
    /// <summary>As the player sees it, from 1.</summary>
    public int Level { get; init; }

    /// <summary>Its layout, for newer levels may have come meanwhile.</summary>
    public byte[] Layout { get => field ?? []; init; }

    /// <summary>The pictures of its kinds.</summary>
    public string[] Kinds { get => field ?? []; init; }

    public KeptTile[] Board { get => field ?? []; init; }

    /// <summary>From left to right.</summary>
    public KeptTile[] Dock { get => field ?? []; init; }

    /// <summary>Those beside the dock.</summary>
    public KeptTile[] Beside { get => field ?? []; init; }

    public bool HasExtraSlot { get; init; }
    public int Stars { get; init; }

    /// <summary>How many guests the level had, and how many of them are found.</summary>
    public int Guests { get; init; }
    public int GuestsFound { get; init; }

    /// <summary>How often the player has paid to go on.</summary>
    public int Continues { get; init; }

    /// <summary>The loss was told: only a second chance leads on.</summary>
    public bool IsLost { get; init; }

    /// <summary>The player has paid for that second chance and not got it yet.</summary>
    public bool IsPaid { get; init; }

    [JsonIgnore] public LevelData LevelData { get; private set; } = null!;

    /// <summary>Those of the dock and beside it are on the cells from which they came.</summary>
    [JsonIgnore] public PreloadedLevelData Tiles { get; private set; } = null!;

    /// <summary>The one that waits for the player; null where there is none, or one of another level.</summary>
    public static KeptLevel? Find()
    {
        if (!GameData.HasSaveGame()) return null;
        try
        {
            var kept = JsonSerializer.Deserialize(GameData.GetGameData(), KeptLevelJson.Default.KeptLevel);
            if (kept?.Level != GameData.GetCurrentLevel() + 1) return null;
            kept.LevelData = LevelReader.Unpack(kept.Layout);
            kept.Tiles = kept.Lay();
            if (kept.Tiles.Tiles.Length == 0) throw new InvalidDataException("it has no tiles");
            return kept;
        }
        catch (Exception damage)
        {
            // Whatever is wrong with it, the level can begin anew.
            Log.Warn($"The level that was kept cannot be read: {damage.Message}");
            Forget();
            return null;
        }
    }

    public void Save() => GameData.SaveGame(JsonSerializer.Serialize(this, KeptLevelJson.Default.KeptLevel));

    public static void Forget() => GameData.SaveGame("");

    PreloadedLevelData Lay()
    {
        TileData[] kinds = [.. Kinds.Select((icon, i) => new TileData(i, Path.GetFileName(icon), icon, 0))];
        return new([.. Board.Concat(Dock).Concat(Beside).Select(tile => new PreloadedLevelData.Tile(PlaceOf(tile), kinds[tile.Kind], tile.Effect))]);
    }

    ElementPosition PlaceOf(KeptTile tile)
    {
        var cell = LevelData.Layers[tile.Layer][tile.Y].Cells[tile.X];
        var (x, y) = cell.EffectDirection.Step();
        return new(tile.X, tile.Y, tile.Layer, new(tile.Pile, new Vector2(x, y) * tile.Pile), cell.Offset);
    }
}

[JsonSourceGenerationOptions(DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingDefault)]
[JsonSerializable(typeof(KeptLevel))]
sealed partial class KeptLevelJson : JsonSerializerContext;
