using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;

namespace Trillium.Board;

/// <summary>An obstacle or a twist on a tile: it lies on the tile's face, may refuse the finger and hears what happens on the board.</summary>
public abstract class TileEffect : Visual
{
    const float AdviceTime = 1.8f;

    public TileBehavior Tile { get; private set; } = null!;

    public abstract TileEffectType EffectType { get; }

    /// <summary>Whether the tile may be taken now.</summary>
    public virtual bool IsClickAllowed => true;

    /// <summary>Whether the tile may change its kind with others.</summary>
    public virtual bool IsShuffleAllowed => false;

    protected LevelController Level => Tile.Above<LevelController>()!;

    public static TileEffect? Create(TileEffectType type) => type switch
    {
        TileEffectType.Unknown => new UnknownTileEffect(),
        TileEffectType.Crate => new CrateTileEffect(),
        TileEffectType.Ice => new IceTileEffect(),
        TileEffectType.Link => new LinkedTileEffect(),
        TileEffectType.Stack => new StackTileEffect(),
        _ => null,
    };

    public void Attach(TileBehavior tile)
    {
        Tile = tile;
        tile.Face.Add(this);
        OnCreated();
    }

    /// <summary>It was laid on its tile; all tiles of the level are there.</summary>
    protected virtual void OnCreated() { }

    /// <summary>It is taken off its tile while the level goes on.</summary>
    public virtual void OnDisabled() => Destroy();

    /// <summary>Its tile was tapped and may be taken. False when the effect sends it to the dock itself.</summary>
    public virtual bool BeforeTileSubmitted() => true;

    public virtual void OnTileSubmitted() { }

    /// <summary>A tile was taken, its own or another; it still counts as lying on the board.</summary>
    public virtual void OnAnyTileSubmitted(TileBehavior submitted) { }

    /// <summary>Sets the tile free, because nothing that can still happen on the board would.</summary>
    public virtual void Open() { }

    /// <summary>Its tile starts back from the dock to its cell.</summary>
    public virtual void BeforeTileUndo() { }

    /// <summary>How its tile can be had, for whoever taps it in vain; null where nothing but other tiles keeps it.</summary>
    public virtual string? Advice => null;

    /// <summary>Its tile was tapped and cannot be taken.</summary>
    public virtual void OnEffectBlocked()
    {
        Gestures.Refuse(Tile.Face);
        TellAdvice();
    }

    /// <summary>The tiles that <see cref="Advice"/> speaks of, if it means certain ones.</summary>
    protected virtual IEnumerable<TileBehavior> Wanted => [];

    /// <summary>Those which should be taken first nod, and shine as long as the words stay.</summary>
    protected void TellAdvice()
    {
        if (Advice is not { } advice) return;
        var wanted = (Tile.IsUncovered ? Wanted : Tile.CoveredBy).Where(tile => tile is { IsOnBoard: true, CanSelect: true }).ToList();
        // It stands on the uppermost of them, so that it hides none.
        var about = wanted.MinBy(tile => tile.CanvasArea.Y) ?? Tile;
        var head = Tile.Game.Find<GameController>()?.Page.Head ?? [];
        var bubble = Bubble.Show(about, Tile.IsUncovered ? advice : "First take what lies on it", AdviceTime, [.. wanted, .. head]);
        foreach (var tile in wanted)
        {
            Gestures.Nod(tile.Face);
            tile.Face.Add(new Shine("kit/frame-honey") { Until = bubble, Least = 0.8f });
        }
    }
}
