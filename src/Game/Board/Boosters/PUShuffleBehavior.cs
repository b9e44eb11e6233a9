using Trillium.Engine;

namespace Trillium.Board;

/// <summary>Exchanges the kinds of the tiles on the board at random. If possible, uncovered tiles then match tiles in the dock.</summary>
public sealed class PUShuffleBehavior(LevelController level) : PUBehavior(level)
{
    const float SecondsPerTile = 0.5f, MinDelay = 0.05f, MaxDelay = 0.4f;

    static readonly Template<Particles> wind = new("Shuffle", () => new Particles(
        new Emitter("effects/swirl")
        {
            Burst = 3, Lifetime = (0.6f, 0.9f), Offset = (60, 260), Size = (260, 460), StartScale = 0.5f, Spin = (200, 420),
            FadeIn = 0.3f, FadeOut = 0.6f,
        },
        new Emitter("effects/petal", "effects/petal-curled", "effects/leaf")
        {
            Burst = 26, Lifetime = (0.7f, 1.2f), Offset = (40, 420), Speed = (120, 420), Drag = 2, Size = (28, 52), Spin = (-420, 420),
            FadeIn = 0.15f, Tints = ["#FFFFFF", "#FFE3EA", "#FFF0B8"],
        }));

    /// <summary>Once the dock is full, a shuffle cannot save the level.</summary>
    public override bool CanUsePU => Candidates.Count > 1 && !Level.Dock.IsFilled;

    /// <summary>The tiles to shuffle. Tiles with a guest or an obstacle keep their kind, except for stacks.</summary>
    List<TileBehavior> Candidates => [.. Level.Board.Tiles.Where(tile => tile is { IsShuffleAllowed: true, IsWCTile: false })];

    public override void Activate()
    {
        LockBoard();
        var candidates = Candidates;
        ShuffleKinds(candidates);
        UncoverTriple(candidates);
        Level.OnChanged();

        var center = Level.Scaler.BoardArea.Center;
        Level.Particles.PlayParticle(wind, center);
        Level.Scope.Add(TileWave.CreateShuffle([.. Level.Board.Tiles], Level.Scaler.TileSize, center, SecondsPerTile, MinDelay, MaxDelay))
            .Then(UnlockBoard);
    }

    public override IEnumerator<Wait> AnimateAndUse(FlyingBooster icon, Func<bool> tryUse)
    {
        icon.TurnTo(180, 0.5f);
        yield return icon.Fly(Level.Scaler.BoardArea.Center, 0.2f, zoom: 3, zoomAtEnd: 0);
        tryUse();
    }

    void ShuffleKinds(List<TileBehavior> candidates)
    {
        var kinds = candidates.Select(tile => tile.TileData).ToArray();
        Level.Game.Random.Shuffle(kinds);
        for (var i = 0; i < kinds.Length; i++) candidates[i].TileData = kinds[i];
    }

    /// <summary>If possible, gives uncovered tiles the dock's most frequent kind, until they can complete a triple.</summary>
    void UncoverTriple(List<TileBehavior> candidates)
    {
        var mostFrequentKind = Level.Dock.GetInBoxTiles().GroupBy(tile => tile.TileData.Index).MaxBy(kind => kind.Count());
        if (mostFrequentKind is null) return;
        for (var missing = 3 - mostFrequentKind.Count() - candidates.Count(tile => tile.IsUncovered && HasThatKind(tile)); missing > 0; missing--)
        {
            if (candidates.Find(tile => !tile.IsUncovered && HasThatKind(tile)) is not { } covered) return;
            if (candidates.Find(tile => tile.IsUncovered && !HasThatKind(tile)) is not { } uncovered) return;
            (covered.TileData, uncovered.TileData) = (uncovered.TileData, covered.TileData);
        }

        bool HasThatKind(TileBehavior tile) => tile.TileData.Index == mostFrequentKind.Key;
    }
}
