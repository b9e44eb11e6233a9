using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>One thing among others: a day, an offer, a reward. It stretches to any size and gives way to a press if a click does anything.</summary>
public class Cell : Control
{
    readonly Skin paper;

    public Cell(CellKind kind = CellKind.Usual) : base("cell")
    {
        Size = new(220, 260);
        Children = [paper = new(PictureOf(kind))];
    }

    public CellKind Kind { set => paper.Picture = Picture.Find(PictureOf(value)); }

    protected override void OnStart()
    {
        if (IsClickable) Add(new PressFeel());
    }

    static string PictureOf(CellKind kind) => kind == CellKind.Usual ? "kit/cell" : $"kit/cell-{kind.ToString().ToLowerInvariant()}";
}
