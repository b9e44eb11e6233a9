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
        var face = Tile.Face;
        face.Sequence()
            .Append(face.ScaleTo(new Vector2(0, 1), 0.1f).With(Ease.InSine))
            .Call(() => Destroy())
            .Append(face.ScaleTo(1, 0.1f).With(Ease.OutSine));
    }
}
