using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>A clock, and beside it how long there is still time, looked at every second.</summary>
public sealed class TimeLeftSign : Image
{
    readonly Func<string> read;
    readonly Label label;

    public TimeLeftSign(Func<string> read) : base("kit/label")
    {
        this.read = read;
        Size = new(240, 66);
        Children =
        [
            new Image("icons/clock") { Anchor = Anchor.Left, Size = new(80, 80) },
            label = new(read(), Look.Tag with { Size = 36 }) { Anchor = Anchor.Center, X = 16, Size = new(160, 50), Shrinks = true },
        ];
    }

    protected override void OnCreate() => Scope.Every(1, () => label.Text = read());
}
