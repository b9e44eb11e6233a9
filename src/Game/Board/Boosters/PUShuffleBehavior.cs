using Trillium.Engine;

namespace Trillium.Board;

/// <summary>Deals the kinds of the tiles on the board anew, and sees to it that one triple can be finished.</summary>
public sealed class PUShuffleBehavior(LevelController level) : PUBehavior(level)
{
    const float SecondsEach = 0.5f, LeastDelay = 0.05f, MostDelay = 0.4f;

    static readonly Template<Particles> wind = new("Shuffle", () => new Particles(
        new Emitter("effects/swirl")
        {
            Burst = 3, Life = (0.6f, 0.9f), Distance = (60, 260), Size = (260, 460), GrowFrom = 0.5f, Spin = (200, 420),
            FadeIn = 0.3f, FadeOut = 0.6f,
        },
        new Emitter("effects/petal", "effects/petal-curled", "effects/leaf")
        {
            Burst = 26, Life = (0.7f, 1.2f), Distance = (40, 420), Speed = (120, 420), Drag = 2, Size = (28, 52), Spin = (-420, 420), FadeIn = 0.15f,
            Tints = ["#FFFFFF", "#FFE3EA", "#FFF0B8"],
        }));

    /// <summary>Once the dock is full, no other order saves the level.</summary>
    public override bool CanUsePU => Candidates.Count > 1 && !Level.Dock.IsFilled;

    /// <summary>Obstacles and guests of the weekly challenge stay as they are.</summary>
    List<TileBehavior> Candidates => [.. Level.Board.Tiles.Where(tile => tile is { IsShuffleAllowed: true, IsWCTile: false })];

    public override void Activate()
    {
        Begin();
        var candidates = Candidates;
        Deal(candidates);
        OpenTriple(candidates);
        Level.OnChanged();

        var centre = Level.Scaler.Field.Center;
        Level.Particles.PlayParticle(wind, centre);
        Level.Scope.Add(TileWave.Shuffle([.. Level.Board.Tiles], Level.Scaler.TileSize, centre, SecondsEach, LeastDelay, MostDelay)).Then(End);
    }

    public override IEnumerator<Wait> Fly(FlyingBooster icon, Func<bool> act)
    {
        icon.TurnTo(180, 0.5f);
        yield return icon.Fly(Level.Scaler.Field.Center, 0.2f, zoom: 3, zoomAtEnd: 0);
        act();
    }

    void Deal(List<TileBehavior> candidates)
    {
        var kinds = candidates.Select(tile => tile.TileData).ToArray();
        Level.Game.Random.Shuffle(kinds);
        for (var i = 0; i < kinds.Length; i++) candidates[i].TileData = kinds[i];
    }

    /// <summary>Of the kind of which most tiles wait in the dock, brings as many to the top as a triple still needs.</summary>
    void OpenTriple(List<TileBehavior> candidates)
    {
        var waiting = Level.Dock.GetInBoxTiles().GroupBy(tile => tile.TileData.Index).MaxBy(kind => kind.Count());
        if (waiting is null) return;
        for (var missing = 3 - waiting.Count() - candidates.Count(tile => tile.IsUncovered && IsWanted(tile)); missing > 0; missing--)
        {
            if (candidates.Find(tile => !tile.IsUncovered && IsWanted(tile)) is not { } hidden) return;
            if (candidates.Find(tile => tile.IsUncovered && !IsWanted(tile)) is not { } open) return;
            (hidden.TileData, open.TileData) = (open.TileData, hidden.TileData);
        }

        bool IsWanted(TileBehavior tile) => tile.TileData.Index == waiting.Key;
    }
}
