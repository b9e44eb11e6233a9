using System.Numerics;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>Implements the boosters on the table.</summary>
sealed class TableBoosters(TableLevel level, ClockController clock, PlaneManager plane) : IBoosterField, IBoosterTable
{
    public Node Level => level;
    public bool IsOpen => level.IsUndecided;
    public bool IsBusy => level.IsBusy;

    public TableEffect Undo =>
        new(() => level.Holder.CanReturn, () => level.ReturnPieces(1), () => OnCanvas(level.Holder.Loose()[^1].Place));

    public TableEffect StopClock =>
        new(() => clock is { Active: true, IsFreeze: false }, clock.StartFreeze, () => clock.CanvasPosition) { IsSilent = true };

    public TableEffect FetchTriple => new(() => level.FindTriple() is not null, () => level.FetchTriple());

    public TableEffect AddPlace => new(() => !level.Holder.HasExtraPlace, AddExtraPlace, () => OnCanvas(level.Holder.LastSlotPosition));

    public void OnChange(Action changed)
    {
        level.Loaded += changed;
        level.PieceTaken += _ => changed();
        level.PieceReturned += changed;
        level.Holder.PieceSettled += changed;
        level.Holder.MatchRemoved += changed;
        clock.FreezeChanged += changed;
    }

    public bool CanUsePU(BoosterType booster) => booster.OnTable(this).CanUse();

    public bool UsePowerUp(BoosterType booster)
    {
        var effect = booster.OnTable(this);
        if (!IsOpen || IsBusy || !effect.CanUse()) return false;
        effect.Act();
        if (!effect.IsSilent) Sounds.I.Play(booster.Sound.Name, booster.Sound.Volume);
        return true;
    }

    public IEnumerator<Wait> Fly(BoosterType booster, FlyingBooster icon, Func<bool> act) =>
        booster.OnTable(this).Target is { } target ? icon.ActAt(target(), act) : icon.Attract(act);

    void AddExtraPlace()
    {
        level.Holder.AddExtraPlace();
        plane.AddPlace();
    }

    Vector2 OnCanvas(Vector3 place) => level.Table.Camera.ToCanvas(place);
}
