using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;

namespace Trillium.Board;

/// <summary>An obstacle on a tile. It can block taps, and is notified when any tile is taken.</summary>
public abstract class TileEffect : Visual
{
    const float AdviceTime = 1.8f;

    public TileBehavior Tile { get; private set; } = null!;

    public abstract TileEffectType EffectType { get; }

    /// <summary>Whether the obstacle allows the player to take the tile now.</summary>
    public virtual bool IsClickAllowed => true;

    /// <summary>Whether the obstacle lets a shuffle change the tile's kind.</summary>
    public virtual bool IsShuffleAllowed => false;

    /// <summary>Whether the player can still do what opens the obstacle once its tile is uncovered.</summary>
    public virtual bool CanPlayerOpen => true;

    protected LevelController Level => Tile.FindParent<LevelController>()!;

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

    /// <summary>Called when the effect was added to its tile. All tiles of the level exist by then.</summary>
    protected virtual void OnCreated() { }

    /// <summary>Called when the effect is removed from its tile.</summary>
    public virtual void OnDisabled() => Destroy();

    /// <summary>Called when the effect's tile was tapped and may be taken. Returns false if the effect itself moves the tile to the dock.</summary>
    public virtual bool BeforeTileSubmitted() => true;

    public virtual void OnTileSubmitted() { }

    /// <summary>Called each time before a tile moves to the dock.</summary>
    public virtual void OnAnyTileSubmitted(TileBehavior submitted) { }

    /// <summary>Removes a crate or ice, for example when the player could not take any tile on the board otherwise.</summary>
    public virtual void Open() { }

    /// <summary>Called before the effect's tile returns from the dock to its cell.</summary>
    public virtual void BeforeTileUndo() { }

    /// <summary>Text that tells players how to free the tile once no other tile covers it. Null to show no advice.</summary>
    public virtual string? Advice => null;

    /// <summary>Called when the effect's tile was tapped but cannot be taken.</summary>
    public virtual void OnEffectBlocked()
    {
        FeedbackAnimations.Wiggle(Tile.Face);
        ShowAdvice();
    }

    /// <summary>The tiles that <see cref="Advice"/> refers to, if any.</summary>
    protected virtual IEnumerable<TileBehavior> TilesToTakeFirst => [];

    /// <summary>Shows the advice, and highlights the tiles that the player can take to follow it.</summary>
    protected void ShowAdvice()
    {
        if (Advice is not { } advice) return;
        var tilesToTake = (Tile.IsUncovered ? TilesToTakeFirst : Tile.CoveredBy).Where(tile => tile is { IsOnBoard: true, CanSelect: true }).ToList();
        // Let the speech bubble point at the tile that is highest on the screen: above that tile, the bubble hides none of the others.
        var target = tilesToTake.MinBy(tile => tile.CanvasArea.Y) ?? Tile;
        var topControls = Tile.Game.Find<GameController>()?.Page.TopControls ?? [];
        var bubble = Tooltip.Show(target, Tile.IsUncovered ? advice : "First take the tiles on top", AdviceTime, [.. tilesToTake, .. topControls]);
        foreach (var tile in tilesToTake)
        {
            FeedbackAnimations.Hop(tile.Face);
            tile.Face.Add(new Shine("kit/frame-honey") { DestroyedWith = bubble, MinAlpha = 0.8f });
        }
    }
}
