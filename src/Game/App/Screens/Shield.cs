using Trillium.Engine;

namespace Trillium.App;

/// <summary>Lies over every screen and catches all fingers while anybody holds it. Nobody can let go for another holder.</summary>
public sealed class Shield : Canvas
{
    readonly HashSet<object> holders = [];

    public Shield() : base("Shield")
    {
        Layer = Layers.Shield;
        CatchesPointer = true;
        Visible = false;
    }

    public bool IsUp => holders.Count > 0;

    public void Hold(object holder)
    {
        holders.Add(holder);
        Visible = true;
    }

    public void LetGo(object holder)
    {
        holders.Remove(holder);
        Visible = IsUp;
    }
}
