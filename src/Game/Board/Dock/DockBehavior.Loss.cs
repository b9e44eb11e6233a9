using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>Animates a loss: the dock turns red and trembles, and its tiles jump one after the other.</summary>
public sealed partial class DockBehavior
{
    const float RedTime = 0.2f, KnockHeight = 44, KnockTime = 0.08f, KnockStep = 0.05f;

    readonly Image lostTray;

    public void ShowLoss()
    {
        Redden(1);
        var tremble = this.Sequence();
        foreach (var offset in new[] { 8f, -8, 6, -6, 4, -4, 2, 0 }) tremble.Append(this.MoveXTo(offset, 0.045f));
        foreach (var docked in Tiles.Where(docked => docked.State == DockedState.Resting))
        {
            var (tile, rest) = (docked.Tile, GetSlotPosition(docked.Slot).Y);
            tile.Sequence().Append(tile.MoveYTo(rest - KnockHeight, KnockTime).With(Ease.OutQuad))
                .Append(tile.MoveYTo(rest, KnockTime).With(Ease.InQuad)).After(KnockStep * docked.Slot);
        }
    }

    /// <summary>Removes the red colour.</summary>
    public void HideLoss() => Redden(0);

    void Redden(float share)
    {
        lostTray.FadeTo(share, RedTime);
        foreach (var slot in slots) slot.Redden(share, RedTime);
    }
}
