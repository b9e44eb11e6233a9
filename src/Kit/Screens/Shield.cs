using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Blocks input to screens and popups until every object returned by <see cref="Block"/> has been disposed.</summary>
public sealed class Shield : Canvas
{
    readonly HashSet<Blocker> blockers = [];

    public Shield() : base("Shield")
    {
        Layer = Layers.Shield;
        CatchesPointer = true;
        Visible = false;
    }

    public bool IsBlocking => blockers.Count > 0;

    /// <summary>Blocks input until the returned object is disposed.</summary>
    public IDisposable Block()
    {
        var blocker = new Blocker(this);
        blockers.Add(blocker);
        Visible = true;
        return blocker;
    }

    sealed class Blocker(Shield shield) : IDisposable
    {
        public void Dispose()
        {
            shield.blockers.Remove(this);
            shield.Visible = shield.IsBlocking;
        }
    }
}
