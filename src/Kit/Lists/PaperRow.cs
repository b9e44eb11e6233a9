using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A list row with a paper background, such as a team or a mail. Reacts to presses if it can be clicked.</summary>
public abstract class PaperRow<T> : ListRow<T>
{
    /// <summary>Added to the width and height of the paper while the row is raised above the others, to cover the row behind it.</summary>
    static readonly Vector2 overhang = new(28, 20);

    readonly Skin paper;

    protected PaperRow()
    {
        Size = new(760, 132);
        Children = [paper = new("kit/row")];
    }

    protected RowStyle Background
    {
        set => paper.Picture = Picture.Find(value switch
        {
            RowStyle.Highlighted => "kit/row-own",
            RowStyle.Completed => "kit/row-leaf",
            _ => "kit/row",
        });
    }

    protected internal override void Lift(float amount) => paper.Size = overhang * amount;

    protected override void OnStart()
    {
        if (IsClickable) Add(new PressEffect());
    }
}
