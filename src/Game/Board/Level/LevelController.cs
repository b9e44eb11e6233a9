using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;

namespace Trillium.Board;

/// <summary>A level from its start to its end. It owns everything that runs in the level, so that nothing continues after it.</summary>
public sealed partial class LevelController : Canvas
{
    readonly LevelData level;
    readonly LevelSnapshot? saved;
    readonly bool fliesIn;
    readonly Dictionary<string, double> crackedAt = [];

    public LevelController(LevelData level, PreloadedLevelData tiles, BoardSettings settings, LevelSnapshot? saved = null) : base("Level")
    {
        (this.level, this.saved, fliesIn) = (level, saved, settings.FliesIn);
        IsPlaying = saved is not { IsLost: true };
        Sorted = AppearsWhole = true;
        Layer = Layers.Board + 1;
        Scaler = new(level, saved is null ? tiles.Tiles.Select(tile => tile.ElementPosition) : TileDealer.GetPositions(level), settings);
        Particles = Add(new ParticlesController());
        Dock = Add(new DockBehavior(this));
        Dock.Filled += OnSlotsFilled;
        Dock.MatchRemoved += OnMatchCompleted;
        Board = new(level, [.. tiles.Tiles.Select(CreateTile)]);
        for (var i = 0; i < tiles.Tiles.Length; i++)
            if (TileEffect.Create(tiles.Tiles[i].EffectType) is { } effect) Board.Tiles[i].ApplyEffect(effect);
        saved?.RestoreTakenTiles(this);
        UpdateStates();
        Taps = Add(new RaycastController(this));
        Boosters = new(this);
    }

    /// <summary>Raised when all tiles have appeared and can be taken.</summary>
    public event Action? Loaded;

    public LevelScaler Scaler { get; }
    public LevelRepresentation Board { get; }
    public DockBehavior Dock { get; }
    public ParticlesController Particles { get; }
    public RaycastController Taps { get; }
    public PUController Boosters { get; }

    /// <summary>Whether tiles are still appearing, or a booster is moving them. Nothing else may move tiles meanwhile.</summary>
    public bool IsBusy { get; set; } = true;

    /// <summary>Whether the level was restored from a saved one.</summary>
    public bool IsRestored => saved is not null;

    /// <summary>The layout as it is saved.</summary>
    internal byte[] PackedLayout => field ??= saved?.Layout ?? LevelWriter.Pack([level]);

    public CellData GetCellData(ElementPosition position) => level.Layers[position.LayerId][position.Y].Cells[position.X];

    /// <summary>Plays the sound of an obstacle. If several crack at once, each sound is played only once.</summary>
    public void PlayCrackSound(string sound)
    {
        if (crackedAt.TryGetValue(sound, out var last) && Game.Clock.Real - last < 0.3) return;
        crackedAt[sound] = Game.Clock.Real;
        Sounds.I.Play(sound, 0.5f);
    }

    /// <summary>Lets all tiles appear, with an animation.</summary>
    public void ShowTiles()
    {
        IsBusy = true;
        Taps.Disable();
        var tiles = Board.GetSortedTiles();
        Scope.Add<Tween>(fliesIn ? new LayerFlight(tiles) : TileWave.CreateEntrance(tiles, Scaler.TileSize)).Then(OnTilesShown);
    }

    protected override void OnCreate()
    {
        if (IsRestored) Run(StartRestored());
        else ShowTiles();
    }

    /// <summary>Starts a restored level, whose tiles appear without an animation.</summary>
    IEnumerator<Wait> StartRestored()
    {
        yield return Wait.Frame;
        OnTilesShown();
        if (IsWinDecided) WinDecided?.Invoke();
        Dock.RemoveMatches();
        if (IsPlaying && Dock.IsFilled) OnSlotsFilled();
    }

    void OnTilesShown()
    {
        IsBusy = false;
        Taps.Enable();
        Loaded?.Invoke();
    }

    TileBehavior CreateTile(PreloadedLevelData.Tile source)
    {
        var position = source.ElementPosition;
        var tile = Add(new TileBehavior(source.TileData, position, isOnGround: position.LayerId == level.AmountOfLayers - 1));
        tile.Position = Scaler.GetPosition(position);
        tile.SetScale(Scaler.TileSize);
        return tile;
    }
}
