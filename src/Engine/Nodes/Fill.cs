namespace Trillium.Engine;

/// <summary>An area filled with one colour, its <see cref="Visual.Tint"/>.</summary>
public class Fill(string name = "") : Box(name)
{
    protected internal override void Draw(Painter painter) => painter.Fill(Area, Tint);
}
