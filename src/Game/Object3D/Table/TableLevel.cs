using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>One game on the table, from its first piece to its last: who may be taken, what wins and what loses.</summary>
public sealed partial class TableLevel : Canvas
{
    const int RevivedPieces = 3;
    /// <summary>A full holder is seen for this long before the loss is told.</summary>
    const float LossDelay = 0.5f;

    readonly SpawnObjectManager spawner;
    readonly List<DragableObject> pieces;

    public TableLevel(TableSetup setup) : base("Table")
    {
        spawner = setup.Layout is null ? new PilesSpawnObjectManager(TableView.Tray) : new MahjongMapSpawnObjectManager();
        var triples = setup.Layout is { } layout ? spawner.InitMapWithMetaData(layout) : setup.Triples;
        pieces = PieceDealer.Spawn(triples, setup.StartIndex);
        Table = new([.. pieces.Select(piece => piece.Picture).Distinct()]) { Shade = setup.Theme.Shade };
        foreach (var piece in pieces)
        {
            piece.Face = Table.FaceOf(piece);
            Table.Add(piece);
        }
        var map = (spawner as MahjongMapSpawnObjectManager)?.Map;
        if (map is null) PieceDealer.Mix(pieces, Game.Random);
        else pieces = PieceDealer.Mix(pieces, map, Game.Random);
        PieceDealer.HangExtras(pieces, map, setup.Extras, Game.Random);
        Children = [Table, Holder = new(Table)];
        Holder.MatchRemoved += CheckWin;
        Holder.Filled += () => Lose(LossDelay);
        Table.Pressed += Press;
        Table.Released += Release;
    }

    public event Action? Loaded;
    public event Action<DragableObject>? PieceTaken;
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

    /// <summary>The time is over.</summary>
    public void OnTimeUp() => Lose(0);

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
        IsBusy = false;
        Loaded?.Invoke();
    }

    void Submit(IReadOnlyList<DragableObject> taken, bool isHint = false)
    {
        foreach (var piece in taken) pieces.Remove(piece);
        Holder.Submit(taken, isHint);
        foreach (var piece in taken) PieceTaken?.Invoke(piece);
    }

    /// <summary>The last pieces of the holder leap back onto the heap.</summary>
    void Return(int count)
    {
        foreach (var piece in Holder.RemoveObjects(count))
        {
            pieces.Add(piece);
            piece.OnContinue();
        }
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
