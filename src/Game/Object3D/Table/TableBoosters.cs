using System.Numerics;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>Implements the boosters on the table.</summary>
sealed class TableBoosters(TableLevel level, ClockController clock, PlaneManager plane) : IBoosterTarget, IBoosterTable
{
    public Node Level => level;
    public bool IsUndecided => level.IsUndecided;
    public bool IsBusy => level.IsBusy;

    public TableEffect Undo =>
        new(() => level.Holder.CanReturn, () => level.ReturnPieces(1), () => OnCanvas(level.Holder.FindUnmatched()[^1].Position));

    public TableEffect StopClock =>
        new(() => clock is { Active: true, IsFreeze: false }, clock.StartFreeze, () => clock.CanvasPosition) { IsSilent = true };

    public TableEffect FetchTriple => new(() => level.FindTriple() is not null, () => level.FetchTriple());

    public TableEffect AddSlot => new(() => !level.Holder.HasExtraSlot, AddExtraSlot, () => OnCanvas(level.Holder.LastSlotPosition));

    public void SubscribeToChanges(Action changed)
    {
        level.Loaded += changed;
        level.PieceTaken += _ => changed();
        level.PieceReturned += changed;
        level.Holder.PieceSettled += changed;
        level.Holder.MatchRemoved += changed;
        clock.FreezeChanged += changed;
    }

    public bool CanUsePU(BoosterType booster) => booster.GetTableEffect(this).CanUse();

    public bool UsePowerUp(BoosterType booster)
    {
        var effect = booster.GetTableEffect(this);
        if (!IsUndecided || IsBusy || !effect.CanUse()) return false;
        effect.Act();
        if (!effect.IsSilent) Sounds.I.Play(booster.Sound.Name, booster.Sound.Volume);
        return true;
    }

    public IEnumerator<Wait> Fly(BoosterType booster, FlyingBooster icon, Func<bool> act) =>
        booster.GetTableEffect(this).Target is { } target ? icon.FlyAndAct(target(), act) : icon.Attract(act);

    void AddExtraSlot()
    {
        level.Holder.AddExtraSlot();
        plane.ShowExtraSlot();
    }

    Vector2 OnCanvas(Vector3 position) => level.Table.Camera.ToCanvas(position);
}
