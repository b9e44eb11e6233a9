namespace Trillium.Engine;

/// <summary>A box that sets the places of its children: once before they start, and again in every frame after all has moved.</summary>
public abstract class LayoutBox(string name = "") : Box(name)
{
    /// <summary>While it rests, its children keep their places and may move freely.</summary>
    public bool Rests { get; set; }

    /// <summary>Sets them now, for whoever reads a place right after a change.</summary>
    public abstract void Arrange();

    /// <summary>Its part of a frame.</summary>
    internal void Step()
    {
        if (Rests || !IsListed) return;
        try
        {
            Arrange();
        }
        catch (Exception error)
        {
            Rests = true;
            Break(error);
        }
    }

    /// <summary>Arranges all that stands on a node, from the leaves up, for a row is as wide as the rows within it.</summary>
    public static void Settle(Node node)
    {
        foreach (var child in node.ChildList) Settle(child);
        if (node is LayoutBox { Rests: false } arranger) arranger.Arrange();
    }
}
