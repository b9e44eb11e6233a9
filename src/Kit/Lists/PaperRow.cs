using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A row on a strip of paper: a place in a ranking, a team, a mail. It gives way to a press if a click does anything.</summary>
public abstract class PaperRow<T> : ListRow<T>
{
    /// <summary>How much larger the paper is while it is lifted, so that nothing of a row below it looks out.</summary>
    static readonly Vector2 overhang = new(28, 20);

    readonly Skin paper;

    protected PaperRow()
    {
        Size = new(760, 132);
        Children = [paper = new("kit/row")];
    }

    protected RowKind Paper
    {
        set => paper.Picture = Picture.Find(value switch { RowKind.Own => "kit/row-own", RowKind.Leaf => "kit/row-leaf", _ => "kit/row" });
    }

    protected internal override void Lift(float share) => paper.Size = overhang * share;

    protected override void OnStart()
    {
        if (IsClickable) Add(new PressFeel());
    }
}
