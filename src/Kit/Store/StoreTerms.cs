using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Kit;

/// <summary>What one should know before taking anything from the store: that it is the only gift of the day, for one.</summary>
public sealed class StoreTerms : Label
{
    public StoreTerms() : base(style: Look.Text with { Size = 34 }) => Shrinks = true;

    protected override void OnCreate() => Text = Game.Get<IStore>().Terms ?? "";
}
