using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.App;

/// <summary>Warns the player while progress cannot be saved.</summary>
public sealed class SaveErrorNotice : Canvas
{
    readonly Func<bool> isFailing;

    public SaveErrorNotice(Func<bool>? isFailing = null) : base("Save notice")
    {
        this.isFailing = isFailing ?? (() => Storage.I.IsFailing);
        Layer = Layers.Notice;
        Visible = false;
        Children =
        [
            new Box
            {
                // Between the coin counter and the button in the corner, so that both stay visible.
                Position = new(98, 74), Size = new(580, 112),
                Children =
                [
                    new Skin("kit/bubble"),
                    new Label("Your progress cannot be saved.<br>Is the disk full or read-only?", Look.Text with { Size = 32 }) { Anchor = Anchor.Center },
                ],
            },
        ];
    }

    protected override void OnFrame() => Visible = isFailing();
}
