namespace Trillium.Engine;

/// <summary>A box that sets the places of its children: once before they start, and again in every frame after all has moved.</summary>
public abstract class Arranger(string name = "") : Box(name)
{
    /// <summary>Sets them now, for whoever reads a place right after a change.</summary>
    public abstract void Arrange();
}
