using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A row with a paper background: a rank, a team, a mail. Reacts to presses if it can be clicked.</summary>
public abstract class PaperRow<T> : ListRow<T>
{
    /// <summary>How much larger the paper is while the row is pinned to an edge of the list, so that it fully covers the row behind it.</summary>
    static readonly Vector2 overhang = new(28, 20);

    readonly Skin paper;

    protected PaperRow()
    {
        Size = new(760, 132);
        Children = [paper = new("kit/row")];
    }

    protected RowKind Background
    {
        set => paper.Picture = Picture.Find(value switch { RowKind.Own => "kit/row-own", RowKind.Completed => "kit/row-leaf", _ => "kit/row" });
    }

    protected internal override void Lift(float amount) => paper.Size = overhang * amount;

    protected override void OnStart()
    {
        if (IsClickable) Add(new PressEffect());
    }
}
