using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A row of a <see cref="ListView{T}"/>, as high as it likes. Out of sight it is put aside, and it comes back with another item.
/// Its texts may come from other players, so tags in them are letters like others.</summary>
public abstract class ListRow<T>() : Control("row")
{
    public T Item { get; private set; } = default!;

    /// <summary>The item's place in the list, from 0.</summary>
    public int ItemIndex { get; private set; }

    /// <summary>What it was built from.</summary>
    internal Template<ListRow<T>>? Kind { get; set; }

    internal void Set(T item, int index)
    {
        (Item, ItemIndex) = (item, index);
        MakePlain();
        Show(item);
        MakePlain();
        LayoutBox.Settle(this);
    }

    /// <summary>Sets whatever differs between two items.</summary>
    protected abstract void Show(T item);

    /// <summary>Told how far it is lifted off the list, from 0 to 1, while it lies at an edge because its own place is out of sight.</summary>
    protected internal virtual void Lift(float share) => Zoom = 1 + 0.03f * share;

    /// <summary>Told over which place it is, counted from 0, while it or another one travels.</summary>
    protected internal virtual void Pass(int index) { }

    void MakePlain()
    {
        foreach (var label in FindAll<Label>()) label.IsPlain = true;
    }
}
