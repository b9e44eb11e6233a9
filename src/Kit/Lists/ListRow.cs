using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A row of a <see cref="ListView{T}"/>, reused for other items. Shows markup as plain text, because texts may come from other
/// players.</summary>
public abstract class ListRow<T>() : Control("row")
{
    public T Item { get; private set; } = default!;

    /// <summary>Index of the item in the list.</summary>
    public int ItemIndex { get; private set; }

    /// <summary>The template from which the row was created.</summary>
    internal Template<ListRow<T>>? Template { get; set; }

    internal void Bind(T item, int index)
    {
        (Item, ItemIndex) = (item, index);
        DisableMarkup();
        Show(item);
        DisableMarkup();
        LayoutBox.ArrangeAll(this);
    }

    /// <summary>Shows an item in this row. Also called when the row is reused for another item.</summary>
    protected abstract void Show(T item);

    /// <summary>Makes the row look raised, for example while it is pinned to an edge of the list. The amount is from 0 (not raised) to 1.</summary>
    protected internal virtual void Lift(float amount) => Zoom = 1 + 0.03f * amount;

    /// <summary>Called while rows change places, with the index of the place that this row has reached.</summary>
    protected internal virtual void OnPositionChanged(int currentIndex) { }

    void DisableMarkup()
    {
        foreach (var label in FindAll<Label>()) label.IsPlainText = true;
    }
}
