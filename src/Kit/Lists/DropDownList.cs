using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>The open list of a <see cref="DropDown"/>. Typed letters jump to the line that begins with them,
/// which Enter chooses; Escape and a press elsewhere close it.</summary>
sealed class DropList : Control, IKeyTaker
{
    const float LongestHeight = 760, Margin = 20;
    /// <summary>Letters typed after a longer pause begin a new word.</summary>
    const double WordPause = 1;

    readonly DropDown owner;
    readonly ListView<Choice> list;
    int marked;
    string word = "";
    double lastTyped;

    public DropList(DropDown owner) : base("choices")
    {
        (this.owner, marked) = (owner, owner.Chosen);
        (Anchor, Pivot) = (Anchor.TopLeft, default);
        list = new(() => new ChoiceRow(owner.Width - 60, () => marked, Choose))
        {
            Anchor = Anchor.Fill, Size = new(-40, -50), Y = -6, Items = owner.Choices,
        };
        Children = [new SoftShadow(), new Skin("kit/cell"), list];
    }

    void IKeyTaker.Take(FrameInput signals)
    {
        if (signals.Keys.Remove(Key.Back)) Destroy();
        if (signals.Keys.Remove(Key.Enter)) Choose(marked);
        if (signals.Typed.Length == 0) return;
        var now = Game.Clock.Real;
        word = now - lastTyped > WordPause ? signals.Typed : word + signals.Typed;
        (lastTyped, signals.Typed) = (now, "");
        for (var i = 0; i < owner.Choices.Count; i++)
        {
            if (!owner.Choices[i].Text.StartsWith(word, StringComparison.OrdinalIgnoreCase)) continue;
            marked = i;
            list.Items = owner.Choices;
            list.Center(i);
            break;
        }
    }

    protected override void OnCreate()
    {
        var (canvas, field) = (Above<Canvas>()!, owner.CanvasArea);
        Size = new(field.Width, MathF.Min(LongestHeight, owner.Choices.Count * ChoiceRow.LineHeight + 60));
        var below = MathF.Min(field.Bottom, canvas.Area.Height - Margin - Height);
        Position = new(field.X, below >= field.Y ? below : MathF.Max(Margin, field.Y - Height));
        Game.Focus = this;
    }

    protected override void OnStart()
    {
        list.Center(owner.Chosen);
        Alpha = 0;
        this.FadeTo(1, 0.12f);
    }

    protected override void OnFrame()
    {
        foreach (var touch in Game.Pointers.Touches)
            if (touch.Phase == FingerPhase.Began && !CanvasArea.Contains(touch.Position)) Destroy();
    }

    protected override void OnDisable()
    {
        if (Game.Focus == this) Game.Focus = null;
    }

    void Choose(int index)
    {
        owner.Choose(index);
        Destroy();
    }
}
