using System.Numerics;

namespace Trillium.Engine;

/// <summary>Draws what the tree hands it, in that order, in as few strokes of the graphics card as it can.</summary>
public sealed class Painter
{
    /// <summary>Where the coming things stand on the canvas, and how much of them shows.</summary>
    public Matrix3x2 Place;
    public float Alpha = 1;

    public void Picture(Picture picture, Rect area, Color tint, Blend blend = Blend.Normal) => throw new NotImplementedException();
    public void Fill(Rect area, Color color, Blend blend = Blend.Normal) => throw new NotImplementedException();
    public void Text(TextLayout text, Vector2 origin, Color tint) => throw new NotImplementedException();
    public void PushClip(Rect canvasArea) => throw new NotImplementedException();
    public void PopClip() => throw new NotImplementedException();
}
