using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>Says why the level stands still, and shows what going on does: out of the player's full holder, as large as in the level, the last
/// three tiles hop one by one.</summary>
public sealed class FreedPlaces : Box
{
    /// <summary>From one of seven places to the next, the width of a place, and the middle of all.</summary>
    const float Step = 134, PlaceWidth = 124, Middle = 230;
    const float Usual = 7;

    const float FirstHop = 0.6f, NextHop = 0.18f, HopTime = 0.45f;

    /// <summary>Where they come to lie, and how they are turned: beside the first words.</summary>
    static readonly (Vector2 Place, float Turn)[] freed = [(new(124, 58), -8), (new(268, 32), 3), (new(412, 52), 10)];

    readonly List<(Image Place, Image Tile)> docked = [];

    /// <param name="kinds">The pictures of the tiles that fill the holder; those of a complete triple are as good as gone.</param>
    public FreedPlaces(string[] kinds)
    {
        Size = new(740, 420);
        Children =
        [
            new Label("The holder is full!", Look.Text with { Size = 46, Weight = FontWeight.ExtraBold })
            {
                X = -165, Y = 38, Size = new(430, 60), Shrinks = true,
            },
            new Image(SeasonArt.Of("level/dock-tray")) { Y = Middle - 2 },
            new Label("Free three slots and go on.", Look.Text with { Size = 42 }) { Y = 394 },
        ];
        var zoom = MathF.Min(1, Usual / kinds.Length);
        for (var i = 0; i < kinds.Length; i++)
        {
            var x = (i - (kinds.Length - 1) / 2f) * Step * zoom;
            var place = Add(new Image("level/dock-place") { X = x, Y = Middle, Zoom = zoom });
            docked.Add((place, new FoundTile(kinds[i], isNew: false) { X = x, Y = Middle - 1 }));
            docked[i].Tile.Zoom = PlaceWidth * zoom / docked[i].Tile.Width;
        }
        foreach (var (_, tile) in docked) Add(tile);
    }

    protected override void OnStart()
    {
        foreach (var (i, (place, tile)) in docked.TakeLast(freed.Length).Index())
        {
            var (to, turn) = freed[i];
            var delay = FirstHop + NextHop * i;
            tile.JumpTo(to, 110, HopTime).After(delay);
            tile.TurnTo(turn, HopTime).With(Ease.OutBack).After(delay);
            Scope.After(delay, () => place.Add(new Image("level/dock-place-free") { Anchor = Anchor.Center, Alpha = 0 }).FadeTo(1, 0.2f));
        }
    }
}
