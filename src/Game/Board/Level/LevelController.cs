using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;

namespace Trillium.Board;

/// <summary>One level from the deal to its end. It is made for the level and destroyed with it, and whatever runs for the level belongs to
/// it, so that nothing of a level outlives it.</summary>
public sealed partial class LevelController : Canvas
{
    readonly LevelData level;
    readonly bool fliesIn;
    readonly Dictionary<string, double> crackedAt = [];

    /// <param name="kept">How the level lay when it was left, if it was begun before; its tiles are laid already.</param>
    public LevelController(LevelData level, PreloadedLevelData tiles, BoardSettings settings, KeptLevel? kept = null) : base("Level")
    {
        (this.level, this.kept, fliesIn) = (level, kept, settings.FliesIn);
        Sorted = AppearsWhole = true;
        Layer = Layers.Board + 1;
        Scaler = new(level, kept is null ? tiles.Tiles.Select(tile => tile.ElementPosition) : TileDealer.PlacesOf(level), settings);
        Particles = Add(new ParticlesController());
        Dock = Add(new DockBehavior(this));
        Dock.Filled += OnSlotsFilled;
        Dock.MatchRemoved += OnMatchCompleted;
        Board = new(level, [.. tiles.Tiles.Select(Lay)]);
        for (var i = 0; i < tiles.Tiles.Length; i++)
            if (TileEffect.Create(tiles.Tiles[i].EffectType) is { } effect) Board.Tiles[i].ApplyEffect(effect);
        if (kept is not null) PutAside(kept);
        UpdateStates();
        Taps = Add(new RaycastController(this));
        Boosters = new(this);
    }

    /// <summary>All tiles have come and may be taken.</summary>
    public event Action? Loaded;

    public LevelScaler Scaler { get; }
    public LevelRepresentation Board { get; }
    public DockBehavior Dock { get; }
    public ParticlesController Particles { get; }
    public RaycastController Taps { get; }
    public PUController Boosters { get; }

    /// <summary>The tiles are still coming, or a booster is at work: whoever else wants to move them has to wait.</summary>
    public bool IsBusy { get; set; } = true;

    public CellData GetCellData(ElementPosition position) => level.Layers[position.LayerId][position.Y].Cells[position.X];

    /// <summary>Many obstacles may crack in one moment; of each kind only one is heard.</summary>
    public void PlayCrack(string sound)
    {
        if (crackedAt.TryGetValue(sound, out var last) && Game.Clock.Real - last < 0.3) return;
        crackedAt[sound] = Game.Clock.Real;
        Sounds.I.Play(sound, 0.5f);
    }

    /// <summary>Has all tiles come to their places.</summary>
    public void Deal()
    {
        IsBusy = true;
        Taps.Disable();
        var tiles = Board.GetSortedTiles();
        Scope.Add<Tween>(fliesIn ? new LayerFlight(tiles) : TileWave.Deal(tiles, Scaler.TileSize)).Then(Begin);
    }

    protected override void OnCreate()
    {
        if (IsKept) Run(Stand());
        else Deal();
    }

    void Begin()
    {
        IsBusy = false;
        Taps.Enable();
        Loaded?.Invoke();
    }

    TileBehavior Lay(PreloadedLevelData.Tile dealt)
    {
        var place = dealt.ElementPosition;
        var tile = Add(new TileBehavior(dealt.TileData, place, isOnGround: place.LayerId == level.AmountOfLayers - 1));
        tile.Position = Scaler.GetPosition(place);
        tile.SetScale(Scaler.TileSize);
        return tile;
    }
}
