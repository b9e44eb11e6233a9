using System.Numerics;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>One 3D game on the table: determines which pieces can be taken, and when the game is won or lost.</summary>
public sealed partial class TableLevel : Canvas
{
    /// <summary>Seconds between filling the holder and reporting the loss.</summary>
    const float LossDelay = 0.5f;

    /// <summary>Position above the table to which the magnet pulls pieces.</summary>
    static readonly Vector3 magnetPosition = new(0, 3, -2);

    readonly TableSetup setup;
    readonly SpawnObjectManager spawner;
    readonly List<DragableObject> pieces;

    /// <param name="tableLift">Distance by which the table is moved up on the canvas.</param>
    public TableLevel(TableSetup setup, float tableLift = 0) : base("Table")
    {
        this.setup = setup;
        var cells = setup.Layout is { } layout ? MahjongMapCreator.GetMaps(layout) : null;
        spawner = cells is null ? new PilesSpawnObjectManager(TableView.Tray) : new MahjongMapSpawnObjectManager(cells, TableView.Tray);
        pieces = PieceDealer.Spawn(cells is null ? setup.Triples : cells.Count / 3, setup.PiecePictures);
        Table = new([.. pieces.Select(piece => piece.Picture).Distinct()], tableLift);
        foreach (var piece in pieces)
        {
            piece.FaceIndex = Table.GetFaceIndex(piece);
            Table.Add(piece);
        }
        if (cells is null) PieceDealer.Shuffle(pieces, Game.Random);
        else pieces = PieceDealer.Shuffle(pieces, cells, Game.Random);
        PieceDealer.AddObstacles(pieces, cells, setup.ObstacleShares, Game.Random);
        Children = [Table, Holder = new(Table)];
        Holder.MatchCombined += ShowMatch;
        Holder.MatchRemoved += CheckWin;
        Holder.Filled += () => Lose(LossDelay);
        Table.Pressed += Press;
        Table.Released += Release;
        Table.Collided += PlayCollisionSound;
    }

    /// <summary>Raised when the pieces have been dealt and the player can begin.</summary>
    public event Action? Loaded;
    public event Action<DragableObject>? PieceTaken;

    /// <summary>Raised when the last piece moves to the holder, so that the game can no longer be lost.</summary>
    public event Action? WinDecided;

    /// <summary>Raised when the last three pieces have disappeared.</summary>
    public event Action? Won;
    public event Action? Lost;

    public TableView Table { get; }
    public Holder Holder { get; }

    /// <summary>Pieces on the table, without those in the holder.</summary>
    public IReadOnlyList<DragableObject> Pieces => pieces;

    /// <summary>Whether the player has to wait, for example because pieces are being dealt or moved by a booster.</summary>
    public bool IsBusy { get; set; } = true;

    /// <summary>Whether the game can still be won or lost.</summary>
    public bool IsPlaying { get; private set; } = true;

    /// <summary>Whether pieces are left to take, so that the player can still influence the result.</summary>
    public bool IsUndecided => IsPlaying && pieces.Count > 0;

    /// <summary>Takes a piece and the one linked to it. Returns false if it cannot be taken now.</summary>
    public bool Tap(DragableObject piece)
    {
        if (!IsUndecided || IsBusy || !pieces.Contains(piece)) return false;
        if (Table.FindCovering(piece) is { } blocker)
        {
            ShowBlocking(blocker);
            return false;
        }
        if (piece.EnableTapSound) Sounds.I.Play("tileClick", step: Holder.Pieces.Count(docked => docked.Tile.FaceIndex == piece.FaceIndex) % 3);
        Submit(piece.Link is { } link ? [piece, link.GetOther(piece)] : [piece]);
        return true;
    }

    /// <summary>Ends the game without a win or a loss.</summary>
    public void Stop() => IsPlaying = false;

    /// <summary>Loses the game, unless the last piece has been taken.</summary>
    public void OnTimeUp() => Run(LoseWhenIdle());

    /// <summary>Ends the game and lets its pieces disappear, to make room for the next game.</summary>
    public void StopAndClear()
    {
        Stop();
        foreach (var piece in pieces.Concat(Holder.Pieces.Select(docked => docked.Tile)))
        {
            piece.MovableSolid.KillTweens();
            piece.MovableSolid.ScaleTo(0, 0.3f).With(Ease.InBack);
        }
    }

    /// <summary>Continues after a loss. If the holder is full, returns pieces to the table until three slots are free.</summary>
    public void Revive()
    {
        IsPlaying = true;
        if (Holder.IsFilled) ReturnPieces(DockSize.GetReviveCount(Holder.FindUnmatched().Count, Holder.SlotCount));
    }

    protected override void OnStart() => Run(DealPieces());

    IEnumerator<Wait> DealPieces()
    {
        yield return Wait.For(spawner.ISpawnObjects(pieces.ToArray()));
        for (var i = 0; i < setup.LightningTriples; i++) yield return Wait.For(RemoveTripleByLightning());
        IsBusy = false;
        Loaded?.Invoke();
    }

    IEnumerator<Wait> LoseWhenIdle()
    {
        // Wait for the magnet: it may be taking the last pieces.
        while (IsBusy) yield return Wait.Frame;
        if (pieces.Count > 0) Lose(0);
    }

    void Submit(IReadOnlyList<DragableObject> taken, bool isHint = false)
    {
        foreach (var piece in taken) pieces.Remove(piece);
        Holder.Submit(taken, isHint);
        // Update at once, because the pieces below the taken ones may be free now.
        UpdateCovered();
        foreach (var piece in taken) PieceTaken?.Invoke(piece);
        if (IsPlaying && pieces.Count == 0 && Holder.FindUnmatched().Count == 0) WinDecided?.Invoke();
    }

    /// <summary>Returns up to this many pieces from the holder to the table, the rightmost first.</summary>
    public void ReturnPieces(int count)
    {
        foreach (var piece in Holder.RemoveObjects(count))
        {
            pieces.Add(piece);
            piece.OnContinue();
        }
    }

    /// <summary>Returns pieces that complete a triple in the holder, else three of a kind; null if there are none.</summary>
    public List<DragableObject>? FindPiecesForTriple()
    {
        var countsInHolder = Holder.FindUnmatched().CountBy(piece => piece.FaceIndex).ToDictionary();
        return pieces.GroupBy(piece => piece.FaceIndex).Where(group => group.Count() >= CountMissing(group.Key))
            .OrderBy(group => CountMissing(group.Key)).ThenBy(group => group.Count(piece => piece.IsCovered))
            .Select(group => group.OrderBy(piece => piece.IsCovered).Take(CountMissing(group.Key)).ToList()).FirstOrDefault();

        int CountMissing(int face) => 3 - countsInHolder.GetValueOrDefault(face);
    }

    /// <summary>Lets the magnet pull the pieces from <see cref="FindPiecesForTriple"/> into the holder.</summary>
    public void FetchTriple()
    {
        if (FindPiecesForTriple() is not { } pulledPieces) return;
        IsBusy = true;
        Tween? longestPull = null;
        foreach (var piece in pulledPieces)
        {
            if (piece.Link is not null) LightningEffect.SetTarget(Table, piece);
            piece.OnUseForThunder();
            var pull = piece.OnUseForMagnet(magnetPosition);
            if (longestPull is null || pull.Length > longestPull.Length) longestPull = pull;
        }
        longestPull!.Then(() =>
        {
            IsBusy = false;
            Submit(pulledPieces, isHint: true);
        });
    }

    /// <summary>Removes three pieces of a kind with lightning. The holder must be empty.</summary>
    public IEnumerator<Wait> RemoveTripleByLightning()
    {
        if (FindPiecesForTriple() is not { } triple) yield break;
        foreach (var piece in triple)
        {
            LightningEffect.SetTarget(Table, piece);
            pieces.Remove(piece);
            piece.ScaleTo(0.2f, 0.3f).With(Ease.InQuad);
            piece.Despawn(0.3f);
            yield return Wait.Seconds(0.15f);
        }
        yield return Wait.Seconds(0.3f);
        CheckWin();
    }

    void ShowMatch(Vector2 meetingPoint, float matchSeconds)
    {
        var isLast = pieces.Count == 0 && Holder.FindUnmatched().Count == 0;
        Sounds.I.Play("mergeSound", 0.5f);
        if (isLast) Add(new WinBloom(meetingPoint));
        else Table.ShowEffect(DockBehavior.MatchParticles, meetingPoint, matchSeconds * 0.7f);
    }

    void CheckWin()
    {
        if (!IsPlaying || pieces.Count > 0 || Holder.Pieces.Count > 0) return;
        IsPlaying = false;
        Won?.Invoke();
    }

    void Lose(float delay)
    {
        if (!IsPlaying) return;
        IsPlaying = false;
        Scope.After(delay, () => Lost?.Invoke());
    }
}
