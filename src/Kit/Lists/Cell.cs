using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A small card, for example for a booster.</summary>
public class Cell : Control
{
    readonly Skin background;

    public Cell(CellKind kind = CellKind.Default) : base("cell")
    {
        Size = new(220, 260);
        Children = [background = new(PictureOf(kind))];
    }

    public CellKind Kind { set => background.Picture = Picture.Find(PictureOf(value)); }

    protected override void OnStart()
    {
        if (IsClickable) Add(new PressEffect());
    }

    static string PictureOf(CellKind kind) => kind switch
    {
        CellKind.Highlighted => "kit/cell-chosen",
        CellKind.Done => "kit/cell-done",
        _ => "kit/cell",
    };
}
