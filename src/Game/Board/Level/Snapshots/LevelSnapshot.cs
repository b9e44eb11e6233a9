using System.Numerics;
using System.Text.Json;
using System.Text.Json.Serialization;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;

namespace Trillium.Board;

/// <summary>The saved state of a level in progress, so that players can continue it later.</summary>
public sealed record LevelSnapshot
{
    /// <summary>Number of the level, counted from 1.</summary>
    public int Level { get; init; }

    /// <summary>Layout of the level. It is saved because an update of the game may replace it.</summary>
    public byte[] Layout { get => field ?? []; init; }

    /// <summary>Pictures of the tile kinds in the level. Tiles refer to them by index.</summary>
    public string[] Kinds { get => field ?? []; init; }

    /// <summary>Tiles that are still on the board.</summary>
    public TileSnapshot[] Board { get => field ?? []; init; }

    /// <summary>Tiles in the dock or on their way there.</summary>
    public TileSnapshot[] Dock { get => field ?? []; init; }

    /// <summary>Tiles beside the dock.</summary>
    public TileSnapshot[] Beside { get => field ?? []; init; }

    public bool HasExtraSlot { get; init; }
    public int Stars { get; init; }

    /// <summary>Number of guests, such as ladybirds hidden under leaves, at the start of the level.</summary>
    public int Guests { get; init; }
    /// <summary>The <see cref="ITileGuests.Id"/> of the guests. Null if there are none, or if an earlier version saved the level.</summary>
    public string? GuestId { get; init; }
    /// <summary>Number of guests that the player has found in this level.</summary>
    public int GuestsFound { get; init; }
    /// <summary>The <see cref="ITileGuests.Points"/> for these guests. 0 if an earlier version saved the level.</summary>
    public int GuestPoints { get; init; }

    /// <summary>Number of revives that the player paid for in this level.</summary>
    public int Continues { get; init; }

    /// <summary>Whether the player has seen that the level is lost. Then only a revive continues it.</summary>
    public bool IsLost { get; init; }

    /// <summary>Whether the player has paid for a revive that was not carried out yet.</summary>
    public bool IsPaid { get; init; }

    [JsonIgnore] public LevelData LevelData { get; private set; } = null!;

    /// <summary>The remaining tiles on their cells, including those that are now in the dock or beside it.</summary>
    [JsonIgnore] public PreloadedLevelData Tiles { get; private set; } = null!;

    /// <summary>Returns the state of the board and the dock. The caller adds all other values.</summary>
    public static LevelSnapshot Create(LevelController level)
    {
        Dictionary<TileData, int> kindIndexes = [];
        return new()
        {
            Layout = level.PackedLayout,
            Board = CreateSnapshots(level.Board.Tiles.Where(tile => !tile.IsSubmitted)),
            // Omit triples that are leaving the dock, because they were already counted. Include tiles that the magnet booster is moving to the dock.
            Dock = CreateSnapshots(level.Dock.Tiles.Where(docked => docked.State != DockedState.Leaving).Select(docked => docked.Tile)
                .Concat(level.Board.Tiles.Concat(level.Dock.GetOutBoxTiles()).Where(tile => tile.IsSubmitted))),
            Beside = CreateSnapshots(level.Dock.GetOutBoxTiles().Where(tile => !tile.IsSubmitted)),
            Kinds = [.. kindIndexes.Keys.Select(kind => kind.Icon)],
            HasExtraSlot = level.Dock.HasExtraSlot,
        };

        TileSnapshot[] CreateSnapshots(IEnumerable<TileBehavior> tiles) => [.. tiles.Select(tile =>
        {
            var position = tile.ElementPosition;
            if (!kindIndexes.TryGetValue(tile.TileData, out var kindIndex)) kindIndexes[tile.TileData] = kindIndex = kindIndexes.Count;
            return new TileSnapshot(position.X, position.Y, position.LayerId, position.StackTileData.StackIndex, kindIndex, GetEffectToSave(tile),
                (tile.Effect as IceTileEffect)?.CrackCount ?? 0, tile.HiddenGuest?.LeafCount ?? 0);
        })];
    }

    /// <summary>Returns the saved state of the player's current level; null if there is no valid one.</summary>
    public static LevelSnapshot? Load()
    {
        if (!GameData.HasSaveGame()) return null;
        try
        {
            var saved = JsonSerializer.Deserialize(GameData.GetGameData(), LevelSnapshotJson.Default.LevelSnapshot);
            if (saved?.Level != GameData.LevelNumber) return null;
            saved.LevelData = LevelReader.Unpack(saved.Layout);
            saved.Tiles = saved.CreateTiles();
            if (saved.Tiles.Tiles.Length == 0) throw new InvalidDataException("it has no tiles");
            return saved;
        }
        catch (Exception error)
        {
            // Ignore invalid data: the player can start the level again.
            Log.Warn($"Cannot read the saved level, it starts again: {error.Message}");
            Delete();
            return null;
        }
    }

    public void Save() => GameData.SaveGame(JsonSerializer.Serialize(this, LevelSnapshotJson.Default.LevelSnapshot));

    public static void Delete() => GameData.SaveGame("");

    /// <summary>Restores cracks in ice, and moves the tiles that were already taken to the dock or beside it.</summary>
    /// <param name="level">A level with all <see cref="Tiles"/> on their cells.</param>
    public void RestoreTakenTiles(LevelController level)
    {
        TileBehavior[] taken = [.. level.Board.Tiles.Skip(Board.Length)];
        foreach (var (tile, savedTile) in level.Board.Tiles.Zip(Board)) (tile.Effect as IceTileEffect)?.SetCracks(savedTile.Cracks);
        foreach (var tile in taken)
        {
            level.Board.RemoveObject(tile);
            tile.Face.ShowsIcon = true;
        }
        level.Dock.Restore(taken[..Dock.Length], taken[Dock.Length..], HasExtraSlot);
    }

    /// <summary>Returns the obstacle to save. Taken tiles have none except for stacks, and of two chained tiles only one saves the chain.</summary>
    static TileEffectType GetEffectToSave(TileBehavior tile) => tile.Effect switch
    {
        null or LinkedTileEffect { HasChain: false } => TileEffectType.None,
        { EffectType: var type } when (tile.IsSubmitted || tile.IsBesideDock) && type != TileEffectType.Stack => TileEffectType.None,
        var effect => effect.EffectType,
    };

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
