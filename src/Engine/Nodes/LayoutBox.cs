namespace Trillium.Engine;

/// <summary>A box that positions its children or itself: before <see cref="Node.OnStart"/>, and then at the end of every frame.</summary>
public abstract class LayoutBox(string name = "") : Box(name)
{
    /// <summary>While true, its children are not positioned automatically and can be moved freely.</summary>
    public bool IsLayoutSuspended { get; set; }

    /// <summary>Positions the children or the box itself. Call it after a change if the new positions are needed before the end of the
    /// frame.</summary>
    public abstract void Arrange();

    internal void Step()
    {
        if (IsLayoutSuspended || !IsListed) return;
        try
        {
            Arrange();
        }
        catch (Exception error)
        {
            IsLayoutSuspended = true;
            Fail(error);
        }
    }

    /// <summary>Arranges the layout boxes below a node, then the node itself.</summary>
    public static void ArrangeAll(Node node)
    {
        foreach (var child in node.ChildList) ArrangeAll(child);
        if (node is LayoutBox { IsLayoutSuspended: false } layoutBox) layoutBox.Arrange();
    }
}
