using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>This part of the dock shows that the level is lost: the dock turns red and trembles.</summary>
public sealed partial class DockBehavior
{
    const float RedTime = 0.2f, HopHeight = 44, HopTime = 0.08f, HopInterval = 0.05f;

    readonly Image redTray;

    public void ShowLoss()
    {
        Redden(1);
        var tremble = this.Sequence();
        foreach (var offset in new[] { 8f, -8, 6, -6, 4, -4, 2, 0 }) tremble.Append(this.MoveXTo(offset, 0.045f));
        foreach (var docked in Tiles.Where(docked => docked.State == DockedState.Resting))
        {
            var (tile, restY) = (docked.Tile, GetSlotPosition(docked.Slot).Y);
            tile.Sequence().Append(tile.MoveYTo(restY - HopHeight, HopTime).With(Ease.OutQuad))
                .Append(tile.MoveYTo(restY, HopTime).With(Ease.InQuad)).After(HopInterval * docked.Slot);
        }
    }

    /// <summary>Removes the red colour.</summary>
    public void HideLoss() => Redden(0);

    void Redden(float opacity)
    {
        redTray.FadeTo(opacity, RedTime);
        foreach (var slot in slots) slot.Redden(opacity, RedTime);
    }
}
