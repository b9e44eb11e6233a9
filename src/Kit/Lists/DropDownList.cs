using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>The open list of a <see cref="DropDown"/>. Typed letters highlight the first item that begins with them.</summary>
sealed class DropDownList : Control, IKeyHandler
{
    const float MaxHeight = 760, Margin = 20;
    /// <summary>In seconds. A letter typed later begins a new search.</summary>
    const double SearchTimeout = 1;

    readonly DropDown owner;
    readonly ListView<DropDownItem> list;
    int highlightedIndex;
    string searchText = "";
    double lastTypingTime;

    public DropDownList(DropDown owner) : base("choices")
    {
        (this.owner, highlightedIndex) = (owner, owner.SelectedIndex);
        (Anchor, Pivot) = (Anchor.TopLeft, default);
        list = new(() => new DropDownRow(owner.Width - 60, () => highlightedIndex, Select))
        {
            Anchor = Anchor.Fill, Size = new(-40, -50), Y = -6, Items = owner.Items,
        };
        Children = [new SoftShadow(), new Skin("kit/cell"), list];
    }

    void IKeyHandler.HandleKeys(FrameInput input)
    {
        if (input.Keys.Remove(Key.Back)) Destroy();
        if (input.Keys.Remove(Key.Enter)) Select(highlightedIndex);
        if (input.Keys.Remove(Key.Up)) Highlight(Math.Max(0, highlightedIndex - 1));
        if (input.Keys.Remove(Key.Down)) Highlight(Math.Min(owner.Items.Count - 1, highlightedIndex + 1));
        if (input.TypedText.Length == 0) return;
        var now = Game.Clock.Real;
        searchText = now - lastTypingTime > SearchTimeout ? input.TypedText : searchText + input.TypedText;
        (lastTypingTime, input.TypedText) = (now, "");
        for (var i = 0; i < owner.Items.Count; i++)
        {
            if (!owner.Items[i].Text.StartsWith(searchText, StringComparison.OrdinalIgnoreCase)) continue;
            Highlight(i);
            break;
        }
    }

    protected override void OnCreate()
    {
        var (canvas, ownerArea) = (FindParent<Canvas>()!, owner.CanvasArea);
        Size = new(ownerArea.Width, MathF.Min(MaxHeight, owner.Items.Count * DropDownRow.RowHeight + 60));
        var topIfBelow = MathF.Min(ownerArea.Bottom, canvas.Area.Height - Margin - Height);
        Position = new(ownerArea.X, topIfBelow >= ownerArea.Y ? topIfBelow : MathF.Max(Margin, ownerArea.Y - Height));
        Game.Focus = this;
    }

    protected override void OnStart()
    {
        list.Center(owner.SelectedIndex);
        Alpha = 0;
        this.FadeTo(1, 0.12f);
    }

    protected override void OnFrame()
    {
        // A press on the drop-down itself closes the list when it is released.
        foreach (var touch in Game.Pointers.Touches)
            if (touch.Phase == FingerPhase.Began && !CanvasArea.Contains(touch.Position) && !owner.CanvasArea.Contains(touch.Position)) Destroy();
    }

    protected override void OnDisable()
    {
        if (Game.Focus == this) Game.Focus = null;
    }

    void Highlight(int index)
    {
        highlightedIndex = index;
        list.Items = owner.Items;
        list.Center(index);
    }

    void Select(int index)
    {
        owner.Select(index);
        Destroy();
    }
}
