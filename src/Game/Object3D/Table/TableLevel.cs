using System.Numerics;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>One game on the table, from its first piece to its last: who may be taken, what wins and what loses.</summary>
public sealed partial class TableLevel : Canvas
{
    const int RevivedPieces = 3;
    /// <summary>A full holder is seen for this long before the loss is told.</summary>
    const float LossDelay = 0.5f;

    /// <summary>Where pieces hang that are drawn to the magnet.</summary>
    static readonly Vector3 magnet = new(0, 3, -2);

    readonly TableSetup setup;
    readonly SpawnObjectManager spawner;
    readonly List<DragableObject> pieces;

    /// <param name="lift">How much higher than usual the table stands on the canvas.</param>
    public TableLevel(TableSetup setup, float lift = 0) : base("Table")
    {
        this.setup = setup;
        var map = setup.Layout is { } layout ? MahjongMapCreator.GetMaps(layout) : null;
        spawner = map is null ? new PilesSpawnObjectManager(TableView.Tray) : new MahjongMapSpawnObjectManager(map);
        pieces = PieceDealer.Spawn(map is null ? setup.Triples : map.Count / 3, setup.Kinds);
        Table = new([.. pieces.Select(piece => piece.Picture).Distinct()], lift) { Shade = setup.Theme.Shade };
        foreach (var piece in pieces)
        {
            piece.Face = Table.FaceOf(piece);
            Table.Add(piece);
        }
        if (map is null) PieceDealer.Mix(pieces, Game.Random);
        else pieces = PieceDealer.Mix(pieces, map, Game.Random);
        PieceDealer.HangExtras(pieces, map, setup.Extras, Game.Random);
        Children = [Table, Holder = new(Table)];
        Holder.MatchCombined += ShowMatch;
        Holder.MatchRemoved += CheckWin;
        Holder.Filled += () => Lose(LossDelay);
        Table.Pressed += Press;
        Table.Released += Release;
        Table.Struck += Sound;
    }

    public event Action? Loaded;
    public event Action<DragableObject>? PieceTaken;
    public event Action? PieceReturned;

    /// <summary>The last piece was taken, and all will match: the game can no longer be lost.</summary>
    public event Action? Decided;

    /// <summary>The last three have left.</summary>
    public event Action? Won;
    public event Action? Lost;

    public TableView Table { get; }
    public Holder Holder { get; }

    /// <summary>Those that lie on the table.</summary>
    public IReadOnlyList<DragableObject> Pieces => pieces;

    /// <summary>Pieces are still coming, or a booster moves them: none can be taken.</summary>
    public bool IsBusy { get; set; } = true;

    /// <summary>It may still be won or lost.</summary>
    public bool IsPlaying { get; private set; } = true;

    /// <summary>How it ends is still up to the player.</summary>
    public bool IsOpen => IsPlaying && pieces.Count > 0;

    /// <summary>Takes a piece, and with it the one that is linked to it; false for one that cannot be taken now.</summary>
    public bool Tap(DragableObject piece)
    {
        if (!IsOpen || IsBusy || !pieces.Contains(piece)) return false;
        if (Table.Covering(piece) is { } above)
        {
            Refuse(above);
            return false;
        }
        if (piece.EnableTapSound) Sounds.I.Play("tileClick", step: Holder.Pieces.Count(docked => docked.Tile.Face == piece.Face) % 3);
        Submit(piece.Link is { } link ? [piece, link.Other(piece)] : [piece]);
        return true;
    }

    /// <summary>Ends the game without a result.</summary>
    public void Stop() => IsPlaying = false;

    /// <summary>The time is over. Whoever has taken the last piece by then has won.</summary>
    public void OnTimeUp() => Run(EndTime());

    /// <summary>The pieces make room for others.</summary>
    public void Sweep()
    {
        Stop();
        foreach (var piece in pieces.Concat(Holder.Pieces.Select(docked => docked.Tile)))
        {
            piece.Whole.KillTweens();
            piece.Whole.ScaleTo(0, 0.3f).With(Ease.InBack);
        }
    }

    /// <summary>Goes on after a loss, with room for three pieces in the holder.</summary>
    public void Revive()
    {
        IsPlaying = true;
        if (Holder.IsFilled) Return(RevivedPieces);
    }

    protected override void OnStart() => Run(Lay());

    IEnumerator<Wait> Lay()
    {
        yield return Wait.For(spawner.ISpawnObjects(pieces.ToArray()));
        for (var i = 0; i < setup.Strikes; i++) yield return Wait.For(StrikeTriple());
        IsBusy = false;
        Loaded?.Invoke();
    }

    IEnumerator<Wait> EndTime()
    {
        // What a magnet has drawn up is as good as taken.
        while (IsBusy) yield return Wait.Frame;
        if (pieces.Count > 0) Lose(0);
    }

    void Submit(IReadOnlyList<DragableObject> taken, bool isHint = false)
    {
        foreach (var piece in taken) pieces.Remove(piece);
        Holder.Submit(taken, isHint);
        // What lay below them is free at once.
        LookAtAll();
        foreach (var piece in taken) PieceTaken?.Invoke(piece);
        if (IsPlaying && pieces.Count == 0 && Holder.Loose().Count == 0) Decided?.Invoke();
    }

    /// <summary>The last pieces of the holder leap back onto the heap.</summary>
    public void Return(int count)
    {
        foreach (var piece in Holder.RemoveObjects(count))
        {
            pieces.Add(piece);
            piece.OnContinue();
        }
        PieceReturned?.Invoke();
    }

    /// <summary>The pieces that complete a triple with what waits in the holder, else three of a kind; those that lie open first.</summary>
    public List<DragableObject>? FindTriple()
    {
        var waiting = Holder.Loose().CountBy(piece => piece.Face).ToDictionary();
        return pieces.GroupBy(piece => piece.Face).Where(kind => kind.Count() >= Missing(kind.Key))
            .OrderBy(kind => Missing(kind.Key)).ThenBy(kind => kind.Count(piece => piece.IsCovered))
            .Select(kind => kind.OrderBy(piece => piece.IsCovered).Take(Missing(kind.Key)).ToList()).FirstOrDefault();

        int Missing(int kind) => 3 - waiting.GetValueOrDefault(kind);
    }

    /// <summary>A magnet draws them up and lets go of them over the holder.</summary>
    public void FetchTriple()
    {
        if (FindTriple() is not { } triple) return;
        IsBusy = true;
        Tween? last = null;
        foreach (var piece in triple)
        {
            if (piece.Link is not null) LightningEffect.SetTarget(Table, piece);
            piece.OnUseForThunder();
            var pull = piece.OnUseForMagnet(magnet);
            if (last is null || pull.Length > last.Length) last = pull;
        }
        last!.Then(() =>
        {
            IsBusy = false;
            Submit(triple, isHint: true);
        });
    }

    /// <summary>Lightning takes three alike, and breaks the links that they have to others.</summary>
    public IEnumerator<Wait> StrikeTriple()
    {
        if (FindTriple() is not { } triple) yield break;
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

    void ShowMatch(Vector2 meeting, float seconds)
    {
        var isLast = pieces.Count == 0 && Holder.Loose().Count == 0;
        Sounds.I.Play("mergeSound", 0.5f);
        if (isLast) Add(new WinBloom(meeting));
        else Table.Throw(DockBehavior.Matching, meeting, seconds * 0.7f);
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
