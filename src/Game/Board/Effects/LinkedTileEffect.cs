using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;

namespace Trillium.Board;

/// <summary>Chains two neighbours, which can only be taken together when both are uncovered. Each has an effect that refers to the other's.</summary>
public sealed class LinkedTileEffect : TileEffect
{
    const float BreakSeconds = 0.3f;

    LinkedTileEffect? other;
    Chain? chain;

    public override TileEffectType EffectType => TileEffectType.Link;

    /// <summary>Whether this is the one of the two effects that shows the chain.</summary>
    public bool HasChain => chain is not null;

    public override bool IsClickAllowed => Tile.IsUncovered && other is { Tile.IsUncovered: true };

    protected override void OnCreated()
    {
        // The first effect creates the second.
        if (other is not null) return;
        var side = Level.GetCellData(Tile.ElementPosition).EffectDirection;
        var neighbour = Level.Board.GetNeighbourTile(Tile.ElementPosition, side);
        if (neighbour is null or { Effect: StackTileEffect })
        {
            Tile.DisableEffect();
            return;
        }
        other = new() { other = this };
        neighbour.ApplyEffect(other);
        chain = new(side is Direction.Left or Direction.Right)
        {
            Position = (Level.Scaler.GetPosition(neighbour.ElementPosition) - Level.Scaler.GetPosition(Tile.ElementPosition)) / 2 / Tile.Zoom,
            Order = Math.Max(Tile.OrderOnBoard, neighbour.OrderOnBoard) + 1,
        };
        Add(chain);
    }

    public override bool BeforeTileSubmitted()
    {
        TileBehavior[] pair = chain is null ? [other!.Tile, Tile] : [Tile, other!.Tile];
        foreach (var tile in pair) tile.IsHeld = true;
        (chain ?? other.chain)!.Break(BreakSeconds);
        Scope.After(BreakSeconds, () =>
        {
            foreach (var tile in pair) tile.IsHeld = false;
            Tile.DisableEffect();
        });
        Level.SubmitElements(pair);
        return false;
    }

    public override void OnTileSubmitted() => Sounds.I.Play("rubberSound", 0.5f);

    public override string Advice => "Uncover both tiles first";

    /// <summary>The tiles that cover the other tile.</summary>
    protected override IEnumerable<TileBehavior> TilesToTake => other!.Tile.CoveredBy;

    public override void OnEffectBlocked()
    {
        (chain ?? other!.chain)!.Shake();
        ShowAdvice();
    }

    public override void OnDisabled()
    {
        other?.Tile.DisableEffect();
        Destroy();
    }
}
