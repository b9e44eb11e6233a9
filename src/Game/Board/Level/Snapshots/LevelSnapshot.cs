using System.Numerics;
using System.Text.Json;
using System.Text.Json.Serialization;
using Trillium.App;
using Trillium.Engine;
using Trillium.Levels;

namespace Trillium.Board;

/// <summary>The state of a level in progress. It is saved after every move, so that players who close the game lose nothing, including what they paid
/// for.</summary>
public sealed record LevelSnapshot
{
    /// <summary>Counted from 1.</summary>
    public int Level { get; init; }

    /// <summary>The layout, because an update may replace the level.</summary>
    public byte[] Layout { get => field ?? []; init; }

    /// <summary>Pictures of the tile kinds.</summary>
    public string[] Kinds { get => field ?? []; init; }

    public TileSnapshot[] Board { get => field ?? []; init; }

    /// <summary>From left to right.</summary>
    public TileSnapshot[] Dock { get => field ?? []; init; }

    /// <summary>Tiles beside the dock.</summary>
    public TileSnapshot[] Beside { get => field ?? []; init; }

    public bool HasExtraSlot { get; init; }
    public int Stars { get; init; }

    /// <summary>Guests in the level at its start, and those found.</summary>
    public int Guests { get; init; }
    public int GuestsFound { get; init; }

    /// <summary>Number of revives that the player paid for in this level.</summary>
    public int Continues { get; init; }

    /// <summary>Whether the player has seen the loss: only a revive continues the level.</summary>
    public bool IsLost { get; init; }

    /// <summary>Whether the player has paid for a revive that was not carried out yet.</summary>
    public bool IsPaid { get; init; }

    [JsonIgnore] public LevelData LevelData { get; private set; } = null!;

    /// <summary>All tiles on their cells, including those that are now in the dock or beside it.</summary>
    [JsonIgnore] public PreloadedLevelData Tiles { get; private set; } = null!;

    /// <summary>Returns the saved state of the player's current level, or null.</summary>
    public static LevelSnapshot? Load()
    {
        if (!GameData.HasSaveGame()) return null;
        try
        {
            var saved = JsonSerializer.Deserialize(GameData.GetGameData(), LevelSnapshotJson.Default.LevelSnapshot);
            if (saved?.Level != GameData.GetCurrentLevel() + 1) return null;
            saved.LevelData = LevelReader.Unpack(saved.Layout);
            saved.Tiles = saved.CreateTiles();
            if (saved.Tiles.Tiles.Length == 0) throw new InvalidDataException("it has no tiles");
            return saved;
        }
        catch (Exception error)
        {
            // Ignore any damage: the player can start the level again.
            Log.Warn($"Cannot read the saved level, it starts again: {error.Message}");
            Delete();
            return null;
        }
    }

    public void Save() => GameData.SaveGame(JsonSerializer.Serialize(this, LevelSnapshotJson.Default.LevelSnapshot));

    public static void Delete() => GameData.SaveGame("");

    PreloadedLevelData CreateTiles()
    {
        TileData[] kinds = [.. Kinds.Select((icon, i) => new TileData(i, Path.GetFileName(icon), icon, 0))];
        return new([.. Board.Concat(Dock).Concat(Beside)
            .Select(tile => new PreloadedLevelData.Tile(GetPosition(tile), kinds[tile.Kind], tile.Effect))]);
    }

    ElementPosition GetPosition(TileSnapshot tile)
    {
        var cell = LevelData.Layers[tile.Layer][tile.Y].Cells[tile.X];
        var (x, y) = cell.EffectDirection.Step();
        return new(tile.X, tile.Y, tile.Layer, new(tile.Pile, new Vector2(x, y) * tile.Pile), cell.Offset);
    }
}

[JsonSourceGenerationOptions(DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingDefault)]
[JsonSerializable(typeof(LevelSnapshot))]
sealed partial class LevelSnapshotJson : JsonSerializerContext;
