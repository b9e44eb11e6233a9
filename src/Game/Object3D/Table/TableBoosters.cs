using System.Numerics;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>Applies boosters in a 3D game on the table.</summary>
sealed class TableBoosters(TableLevel level, ClockController clock, PlaneManager tablePicture) : IBoosterTarget, IBoosterTable
{
    public Node Level => level;
    public bool IsUndecided => level.IsUndecided;
    public bool IsBusy => level.IsBusy;

    public TableEffect Undo =>
        new(() => level.Holder.CanReturn, () => level.ReturnPieces(1), () => ToCanvas(level.Holder.FindUnmatched()[^1].Position));

    public TableEffect StopClock =>
        new(() => clock is { Active: true, IsFreeze: false }, clock.StartFreeze, () => clock.CanvasPosition) { IsSilent = true };

    public TableEffect FetchTriple => new(() => level.FindPiecesForTriple() is not null, () => level.FetchTriple());

    public TableEffect AddSlot => new(() => !level.Holder.HasExtraSlot, AddExtraSlot, () => ToCanvas(level.Holder.LastSlotPosition));

    public bool CanUsePU(BoosterType booster) => booster.GetTableEffect(this).CanUse();

    public bool UsePowerUp(BoosterType booster)
    {
        var effect = booster.GetTableEffect(this);
        if (!IsUndecided || IsBusy || !effect.CanUse()) return false;
        effect.Apply();
        if (!effect.IsSilent) Sounds.I.Play(booster.Sound.Name, booster.Sound.Volume);
        return true;
    }

    public IEnumerator<Wait> AnimateAndUse(BoosterType booster, FlyingBooster icon, Func<bool> tryUse) =>
        booster.GetTableEffect(this).Target is { } target ? icon.FlyAndUse(target(), tryUse) : icon.UseMagnet(tryUse);

    void AddExtraSlot()
    {
        level.Holder.AddExtraSlot();
        tablePicture.ShowExtraSlot();
    }

    Vector2 ToCanvas(Vector3 position) => level.Table.Camera.ToCanvas(position);
}
