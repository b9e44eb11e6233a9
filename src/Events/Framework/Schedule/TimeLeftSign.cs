using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Clock icon with the remaining time, updated every second.</summary>
public sealed class TimeLeftSign : Image
{
    readonly Func<string> getText;
    readonly Label label;

    public TimeLeftSign(Func<string> getText) : base("kit/label")
    {
        this.getText = getText;
        Size = new(240, 66);
        Children =
        [
            new Image("icons/clock") { Anchor = Anchor.Left, Size = new(80, 80) },
            label = new(getText(), Look.SmallText with { Size = 36 }) { Anchor = Anchor.Center, X = 16, Size = new(160, 50), ShrinksToFit = true },
        ];
    }

    protected override void OnCreate() => Scope.Every(1, () => label.Text = getText());
}
