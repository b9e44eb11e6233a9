using Trillium.Engine;
using Trillium.Levels;

namespace Trillium.Board;

/// <summary>An obstacle that locks a tile. Once the tile is uncovered, the crate opens when a tile beside it is taken.</summary>
public sealed class CrateTileEffect : TileEffect
{
    static readonly Template<Particles> splinters = new("Crate", () => new Particles(
        CreatePlank("top", -90), CreatePlank("bottom", 90), CreatePlank("left", 180), CreatePlank("right", 0), CreatePlank("brace", -60),
        new Emitter("effects/splinter-long", "effects/splinter-short", "effects/splinter-corner")
        {
            Burst = 12, Lifetime = (0.4f, 0.8f), Offset = (20, 80), Speed = (250, 700), Drag = 2, Acceleration = new(0, 1400),
            Size = (24, 60), Spin = (-500, 500),
        },
        new Emitter("effects/dust")
        {
            Burst = 6, Lifetime = (0.3f, 0.7f), Offset = (20, 70), Speed = (60, 200), Drag = 3, Size = (70, 130), FadeOut = 1, Tints = ["#F4DDB8"],
        }));

    public CrateTileEffect() => Add(new Image("level/crate"));

    public override TileEffectType EffectType => TileEffectType.Crate;

    public override bool IsClickAllowed => false;

    public override bool CanPlayerOpen => Level.Board.GetNeighbourTiles(Tile.ElementPosition).Count > 0;

    public override string Advice => "Take a tile next to it";

    protected override IEnumerable<TileBehavior> TilesToTakeFirst => Level.Board.GetNeighbourTiles(Tile.ElementPosition);

    public override void Open()
    {
        Level.Particles.PlayParticle(splinters, Tile.Position, order: DrawOrder.Dust).Zoom = Tile.Zoom;
        Level.PlayCrackSound("crateCrackSound");
        Tile.DisableEffect();
    }

    protected override void OnCreated()
    {
        if (!Level.IsRestored && !CanPlayerOpen) Tile.DisableEffect();
    }

    public override void OnAnyTileSubmitted(TileBehavior submitted)
    {
        if (Tile.IsUncovered && submitted.IsOnBoard && IsBeside(submitted.ElementPosition)) Open();
    }

    bool IsBeside(ElementPosition other)
    {
        var position = Tile.ElementPosition;
        return other.LayerId == position.LayerId && Math.Abs(other.X - position.X) + Math.Abs(other.Y - position.Y) == 1;
    }

    /// <summary>Creates the particles for one plank of the broken crate.</summary>
    static Emitter CreatePlank(string part, float angle) => new($"level/crate-broken#{part}")
    {
        Burst = 1, Lifetime = 0.6f, Angle = (angle - 15, angle + 15), Speed = (260, 420), Acceleration = new(0, 1400),
        Size = 216, Rotation = 0, Spin = (-160, 160),
    };
}
