using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;

namespace Trillium.Board;

/// <summary>The level being played. Its animations and coroutines end when it is removed.</summary>
public sealed partial class LevelController : Canvas
{
    readonly LevelData layout;
    readonly LevelSnapshot? saved;
    readonly bool tilesFlyIn;
    readonly Dictionary<string, double> lastCrackTimes = [];

    public LevelController(LevelData layout, PreloadedLevelData tiles, BoardSettings settings, LevelSnapshot? saved = null) : base("Level")
    {
        (this.layout, this.saved, tilesFlyIn) = (layout, saved, settings.TilesFlyIn);
        IsPlaying = saved is not { IsLost: true };
        IsSorted = AppearsWhole = true;
        Layer = Layers.Board + 1;
        Scaler = new(layout, saved is null ? tiles.Tiles.Select(tile => tile.ElementPosition) : TileDealer.GetPositions(layout), settings);
        Particles = Add(new ParticlesController());
        Dock = Add(new DockBehavior(this));
        Dock.Filled += OnSlotsFilled;
        Dock.MatchRemoved += OnMatchCompleted;
        Board = new(layout, [.. tiles.Tiles.Select(CreateTile)]);
        for (var i = 0; i < tiles.Tiles.Length; i++)
            if (TileEffect.Create(tiles.Tiles[i].EffectType) is { } effect) Board.Tiles[i].ApplyEffect(effect);
        saved?.RestoreTakenTiles(this);
        UpdateStates();
        Taps = Add(new RaycastController(this));
        Boosters = new(this);
    }

    /// <summary>Raised when all tiles have appeared, and again if the level restarts with the same tiles.</summary>
    public event Action? Loaded;

    public LevelScaler Scaler { get; }
    public LevelRepresentation Board { get; }
    public DockBehavior Dock { get; }
    public ParticlesController Particles { get; }
    public RaycastController Taps { get; }
    public PUController Boosters { get; }

    /// <summary>Whether no booster can be used now, because tiles are appearing, or a booster or revive is moving them.</summary>
    public bool IsBusy { get; set; } = true;

    public bool IsRestored => saved is not null;

    /// <summary>The layout of the level, in the format in which it is saved.</summary>
    internal byte[] PackedLayout => field ??= saved?.Layout ?? LevelWriter.Pack([layout]);

    public CellData GetCellData(ElementPosition position) => layout.Layers[position.LayerId][position.Y].Cells[position.X];

    /// <summary>Plays the sound of an obstacle that cracks, but only once if several crack together.</summary>
    public void PlayCrackSound(string sound)
    {
        if (lastCrackTimes.TryGetValue(sound, out var lastTime) && Game.Clock.Real - lastTime < 0.3) return;
        lastCrackTimes[sound] = Game.Clock.Real;
        Sounds.I.Play(sound, 0.5f);
    }

    public void ShowTiles()
    {
        IsBusy = true;
        Taps.Disable();
        var tiles = Board.GetSortedTiles();
        Scope.Add<Tween>(tilesFlyIn ? new LayerFlight(tiles) : TileWave.CreateEntrance(tiles, Scaler.TileSize)).Then(OnTilesShown);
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
        var tile = Add(new TileBehavior(source.TileData, position, isOnGround: position.LayerId == layout.AmountOfLayers - 1));
        tile.Position = Scaler.GetPosition(position);
        tile.SetScale(Scaler.TileSize);
        return tile;
    }
}
