using System.Numerics;
using Trillium.Engine;
using Trillium.Levels;

namespace Trillium.Board;

/// <summary>An obstacle that hides a tile's picture until the tile is taken.</summary>
public sealed class UnknownTileEffect : TileEffect
{
    public UnknownTileEffect() => Add(new Image("level/unknown"));

    public override TileEffectType EffectType => TileEffectType.Unknown;

    public override void OnTileSubmitted() => Tile.DisableEffect();

    public override void OnDisabled()
    {
        TurnOver(Tile.Face, () => Destroy());
        // A shadow without its tile would be a dark square.
        TurnOver(Tile.Shadow, () => { });

        static void TurnOver(Visual part, Action onHidden) => part.Sequence()
            .Append(part.ScaleTo(new Vector2(0, 1), 0.1f).With(Ease.InSine))
            .Call(onHidden)
            .Append(part.ScaleTo(1, 0.1f).With(Ease.OutSine));
    }
}
