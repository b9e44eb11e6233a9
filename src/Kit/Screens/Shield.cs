using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Lies over every screen and catches all fingers while anybody holds it. Nobody can let go for another holder.</summary>
public sealed class Shield : Canvas
{
    readonly HashSet<Grip> grips = [];

    public Shield() : base("Shield")
    {
        Layer = Layers.Shield;
        CatchesPointer = true;
        Visible = false;
    }

    public bool IsUp => grips.Count > 0;

    /// <summary>Until the answer is disposed.</summary>
    public IDisposable Hold()
    {
        var grip = new Grip(this);
        grips.Add(grip);
        Visible = true;
        return grip;
    }

    sealed class Grip(Shield shield) : IDisposable
    {
        public void Dispose()
        {
            shield.grips.Remove(this);
            shield.Visible = shield.IsUp;
        }
    }
}
