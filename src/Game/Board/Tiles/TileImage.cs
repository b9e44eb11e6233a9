using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>The picture of a tile outside of a level, for example on a popup.</summary>
public sealed class TileImage : Image
{
    readonly bool isNew;

    public TileImage(string picture, bool isNew) : base("level/tile")
    {
        this.isNew = isNew;
        Size = new(165, 178);
        Children =
        [
            new Image(picture) { Y = 82, Size = new(132, 132) },
            new Image("level/new-tag")
            {
                Y = -8, Size = new(118, 57), Active = isNew,
                Children = [new Label("NEW", Look.SmallText with { Size = 27 }) { Anchor = Anchor.Center, Y = -2 }],
            },
        ];
    }

    protected override void OnStart()
    {
        if (isNew) this.ScaleTo(1.03f * Zoom, 0.5f).Forever().PingPong();
    }
}
