using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;

namespace Trillium.Board;

/// <summary>An obstacle that chains two neighbouring tiles, which can only be taken together. Each tile has its own effect.</summary>
public sealed class LinkedTileEffect : TileEffect
{
    const float BreakSeconds = 0.3f;

    LinkedTileEffect? otherEffect;
    Chain? chain;

    public override TileEffectType EffectType => TileEffectType.Link;

    /// <summary>Whether this one of the two effects displays the chain.</summary>
    public bool HasChain => chain is not null;

    public override bool IsClickAllowed => Tile.IsUncovered && otherEffect is { Tile.IsUncovered: true };

    protected override void OnCreated()
    {
        // The other tile's effect has created this one, and adds the chain.
        if (otherEffect is not null) return;
        var direction = Level.GetCellData(Tile.ElementPosition).EffectDirection;
        var neighbour = Level.Board.GetNeighbourTile(Tile.ElementPosition, direction);
        if (neighbour is null or { Effect: StackTileEffect })
        {
            Tile.DisableEffect();
            return;
        }
        otherEffect = new() { otherEffect = this };
        neighbour.ApplyEffect(otherEffect);
        chain = new(direction is Direction.Left or Direction.Right)
        {
            Position = (Level.Scaler.GetPosition(neighbour.ElementPosition) - Level.Scaler.GetPosition(Tile.ElementPosition)) / 2 / Tile.Zoom,
            Order = Math.Max(Tile.OrderOnBoard, neighbour.OrderOnBoard) + 1,
        };
        Add(chain);
    }

    public override bool BeforeTileSubmitted()
    {
        TileBehavior[] pair = chain is null ? [otherEffect!.Tile, Tile] : [Tile, otherEffect!.Tile];
        foreach (var tile in pair) tile.IsFlightHeld = true;
        (chain ?? otherEffect.chain)!.Break(BreakSeconds);
        Scope.After(BreakSeconds, () =>
        {
            foreach (var tile in pair) tile.IsFlightHeld = false;
            Tile.DisableEffect();
        });
        Level.SubmitElements(pair);
        return false;
    }

    public override void OnTileSubmitted() => Sounds.I.Play("rubberSound", 0.5f);

    public override string? Advice => IsClickAllowed ? null : "Uncover both tiles first";

    /// <summary>The tiles that covered the other chained tile when the level began.</summary>
    protected override IEnumerable<TileBehavior> TilesToTakeFirst => otherEffect!.Tile.CoveredBy;

    public override void OnEffectBlocked()
    {
        (chain ?? otherEffect!.chain)!.Shake();
        ShowAdvice();
    }

    public override void OnDisabled()
    {
        otherEffect?.Tile.DisableEffect();
        Destroy();
    }
}
