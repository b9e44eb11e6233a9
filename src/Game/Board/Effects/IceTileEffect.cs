using Trillium.Engine;
using Trillium.Levels;

namespace Trillium.Board;

/// <summary>An obstacle that freezes a tile. Once the tile is uncovered, taking any three tiles breaks the ice.</summary>
public sealed class IceTileEffect : TileEffect
{
    const int StageCount = 3;

    static readonly Template<Particles> shards = new("Ice", () => new Particles(
        new Emitter("effects/shard", "effects/shard-thin")
        {
            Burst = 14, Lifetime = (0.35f, 0.7f), Offset = (20, 90), Speed = (200, 600), Drag = 2, Acceleration = new(0, 1300),
            Size = (20, 52), Spin = (-400, 400),
        },
        new Emitter("effects/sparkle")
        {
            Burst = 6, Lifetime = (0.2f, 0.5f), Offset = (30, 100), Size = (24, 56), EndScale = 0, Tints = ["#FFFFFF"],
        }));

    readonly Image ice;
    int stage = 1;

    public IceTileEffect() => ice = Add(new Image("level/ice-1"));

    public override TileEffectType EffectType => TileEffectType.Ice;

    /// <summary>Number of times that the ice has cracked.</summary>
    public int CrackCount => stage - 1;

    public override bool IsClickAllowed => false;

    public override string Advice => stage < StageCount ? $"Take {StageCount - CrackCount} tiles anywhere" : "Take one more tile anywhere";

    /// <summary>Restores the ice of a saved level.</summary>
    public void SetCracks(int crackCount)
    {
        stage = 1 + crackCount;
        ice.Picture = Picture.Find($"level/ice-{stage}");
    }

    public override void Open()
    {
        stage = StageCount;
        Crack();
    }

    public override void OnAnyTileSubmitted(TileBehavior submitted)
    {
        if (Tile.IsUncovered) Crack();
    }

    void Crack()
    {
        Level.Particles.PlayParticle(shards, Tile.Position, order: DrawOrder.Dust).Zoom = Tile.Zoom;
        Level.PlayCrackSound("iceCrackSound");
        FeedbackAnimations.Shake(Tile.Face);
        if (stage == StageCount) Tile.DisableEffect();
        else ice.Picture = Picture.Find($"level/ice-{++stage}");
    }
}
