using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>One line of a list on a strip of paper. It gives way to a press if a click does anything.</summary>
public class ListRow : Control
{
    readonly Skin paper;

    public ListRow(RowKind kind = RowKind.Usual) : base("row")
    {
        Size = new(760, 132);
        Children = [paper = new(PictureOf(kind))];
    }

    public RowKind Kind { set => paper.Picture = Picture.Find(PictureOf(value)); }

    protected override void OnStart()
    {
        if (IsClickable) Add(new PressFeel());
    }

    static string PictureOf(RowKind kind) => kind switch { RowKind.Own => "kit/row-own", RowKind.Leaf => "kit/row-leaf", _ => "kit/row" };
}
