using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>A tile with its picture. A new one is marked and breathes.</summary>
public sealed class FoundTile : Image
{
    readonly bool isNew;

    public FoundTile(string picture, bool isNew) : base("level/tile")
    {
        this.isNew = isNew;
        Size = new(165, 178);
        Add(new Image(picture) { Size = new(132, 132), Y = 82 });
        if (isNew) Add(new Image("level/new-tag") { Size = new(118, 57), Y = -8, Children = [new Label("NEW", Look.Tag with { Size = 27 }) { Anchor = Anchor.Center, Y = -2 }] });
    }

    protected override void OnStart()
    {
        if (isNew) this.ScaleTo(1.03f, 0.5f).Forever().ToAndFro();
    }
}
