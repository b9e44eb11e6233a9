using System.Numerics;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>What the player's boosters do on the table. The one that shuffles tiles stops the clock here.</summary>
sealed class TableBoosters(TableLevel level, ClockController clock, PlaneManager plane) : IBoosterField
{
    public Node Level => level;
    public bool IsOpen => level.IsOpen;
    public bool IsBusy => level.IsBusy;

    public void OnChange(Action changed)
    {
        level.Loaded += changed;
        level.PieceTaken += _ => changed();
        level.PieceReturned += changed;
        level.Holder.Rested += changed;
        level.Holder.MatchRemoved += changed;
        clock.FreezeChanged += changed;
    }

    public bool CanUsePU(BoosterType booster) =>
        booster == BoosterType.TileReturn ? level.Holder.CanReturn
        : booster == BoosterType.Shuffle ? clock is { Active: true, IsFreeze: false }
        : booster == BoosterType.Hint ? level.FindTriple() is not null
        : !level.Holder.HasExtraPlace;

    public bool UsePowerUp(BoosterType booster)
    {
        if (!IsOpen || IsBusy || !CanUsePU(booster)) return false;
        if (booster == BoosterType.TileReturn) level.Return(1);
        else if (booster == BoosterType.Shuffle) clock.StartFreeze();
        else if (booster == BoosterType.Hint) level.FetchTriple();
        else
        {
            level.Holder.AddExtraPlace();
            plane.AddPlace();
        }
        if (booster != BoosterType.Shuffle) Sounds.I.Play(booster.Sound.Name, booster.Sound.Volume);
        return true;
    }

    public IEnumerator<Wait> Fly(BoosterType booster, FlyingBooster icon, Func<bool> act)
    {
        if (booster == BoosterType.Hint)
        {
            act();
            yield return icon.Attract();
            yield break;
        }
        var flight = icon.Fly(Target(booster), 0.2f, zoom: 1.7f, zoomAtEnd: 0);
        yield return Wait.Seconds(0.4f);
        act();
        yield return flight;
    }

    Vector2 Target(BoosterType booster) =>
        booster == BoosterType.Shuffle ? clock.CanvasPosition
        : level.Table.Camera.ToCanvas(booster == BoosterType.TileReturn ? level.Holder.Loose()[^1].Place : level.Holder.End);
}
