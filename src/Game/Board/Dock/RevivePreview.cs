using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>Shows after a loss what a revive does: the last tiles jump out of a copy of the player's dock, until three slots are free.</summary>
public sealed class RevivePreview : Box
{
    /// <summary>Measurements of a dock with seven slots.</summary>
    const float SlotDistance = 134, SlotWidth = 124, DockY = 230;

    const float FirstHopDelay = 0.6f, HopInterval = 0.18f, HopTime = 0.45f;

    /// <summary>X and Y coordinates of the first and the last tile that have left the dock, beside the first line of text. The others lie in an
    /// arc between them.</summary>
    const float FirstFreedX = 124, LastFreedX = 412, FreedY = 55, ArcHeight = 23;

    readonly List<Image> slots = [], tiles = [];

    /// <param name="pictures">Pictures of the tiles in the dock. There can be one more than slots.</param>
    public RevivePreview(string[] pictures, int slotCount)
    {
        Size = new(740, 420);
        Children =
        [
            new Label("The holder is full!", Look.Text with { Size = 46, Weight = FontWeight.ExtraBold })
            {
                X = -165, Y = 38, Size = new(430, 60), ShrinksToFit = true,
            },
            new Image(SeasonArt.FindPicture("level/dock-tray")) { Y = DockY - 2 },
            new Label("Continue, or start again?", Look.Text with { Size = 42 }) { Y = 394 },
        ];
        var zoom = (float)DockSize.Default / slotCount;
        for (var i = 0; i < slotCount; i++) slots.Add(Add(new Image("level/dock-place") { X = GetX(i), Y = DockY, Zoom = zoom }));
        for (var i = 0; i < pictures.Length; i++)
        {
            var tile = Add(new TileImage(pictures[i], isNew: false) { X = GetX(MathF.Min(i, slotCount - 0.75f)), Y = DockY - 1 });
            tile.Zoom = SlotWidth * zoom / tile.Width;
            tiles.Add(tile);
        }

        float GetX(float slot) => (slot - (slotCount - 1) / 2f) * SlotDistance * zoom;
    }

    protected override void OnStart()
    {
        var freedCount = DockSize.GetReviveCount(tiles.Count, slots.Count);
        foreach (var (i, tile) in tiles.TakeLast(freedCount).Index())
        {
            var (delay, progress) = (FirstHopDelay + HopInterval * i, i / MathF.Max(1, freedCount - 1));
            var to = new Vector2(float.Lerp(FirstFreedX, LastFreedX, progress), FreedY - ArcHeight * MathF.Sin(MathF.PI * progress));
            tile.JumpTo(to, 110, HopTime).After(delay);
            tile.TurnTo(float.Lerp(-8, 10, progress), HopTime).With(Ease.OutBack).After(delay);
            // A tile that exceeded the number of slots leaves none behind.
            if (slots.ElementAtOrDefault(tiles.Count - freedCount + i) is not { } slot) continue;
            Scope.After(delay, () => slot.Add(new Image("level/dock-place-free") { Anchor = Anchor.Center, Alpha = 0 }).FadeTo(1, 0.2f));
        }
    }
}
