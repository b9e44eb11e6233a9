using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Kit;

/// <summary>Shows what the player should know before a purchase, for example that there is only one gift a day.</summary>
public sealed class StoreTermsLabel : Label
{
    public StoreTermsLabel() : base(style: Look.Text with { Size = 34 }) => ShrinksToFit = true;

    protected override void OnCreate() => Text = Game.Get<IStore>().Terms ?? "";
}
