using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>Shows after a loss what a revive does: the last three tiles jump out of a copy of the player's dock.</summary>
public sealed class RevivePreview : Box
{
    /// <summary>Measurements of a dock with seven slots.</summary>
    const float SlotDistance = 134, SlotWidth = 124, DockY = 230;
    const float DefaultSlotCount = 7;

    const float FirstHopDelay = 0.6f, HopInterval = 0.18f, HopTime = 0.45f;

    /// <summary>Positions and angles of the tiles that have left the dock, beside the first line of text.</summary>
    static readonly (Vector2 Place, float Angle)[] freedTilePlaces = [(new(124, 58), -8), (new(268, 32), 3), (new(412, 52), 10)];

    readonly List<(Image Place, Image Tile)> docked = [];

    public RevivePreview(string[] pictures)
    {
        Size = new(740, 420);
        Children =
        [
            new Label("The holder is full!", Look.Text with { Size = 46, Weight = FontWeight.ExtraBold })
            {
                X = -165, Y = 38, Size = new(430, 60), ShrinksToFit = true,
            },
            new Image(SeasonArt.FindPicture("level/dock-tray")) { Y = DockY - 2 },
            new Label("Continue with three free slots?", Look.Text with { Size = 42 }) { Y = 394 },
        ];
        var zoom = MathF.Min(1, DefaultSlotCount / pictures.Length);
        for (var i = 0; i < pictures.Length; i++)
        {
            var x = (i - (pictures.Length - 1) / 2f) * SlotDistance * zoom;
            var slot = Add(new Image("level/dock-place") { X = x, Y = DockY, Zoom = zoom });
            docked.Add((slot, new TileImage(pictures[i], isNew: false) { X = x, Y = DockY - 1 }));
            docked[i].Tile.Zoom = SlotWidth * zoom / docked[i].Tile.Width;
        }
        foreach (var (_, tile) in docked) Add(tile);
    }

    protected override void OnStart()
    {
        foreach (var (i, (slot, tile)) in docked.TakeLast(freedTilePlaces.Length).Index())
        {
            var (to, angle) = freedTilePlaces[i];
            var delay = FirstHopDelay + HopInterval * i;
            tile.JumpTo(to, 110, HopTime).After(delay);
            tile.TurnTo(angle, HopTime).With(Ease.OutBack).After(delay);
            Scope.After(delay, () => slot.Add(new Image("level/dock-place-free") { Anchor = Anchor.Center, Alpha = 0 }).FadeTo(1, 0.2f));
        }
    }
}
