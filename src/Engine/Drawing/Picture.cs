using System.Numerics;

namespace Trillium.Engine;

/// <summary>A drawing by name, in canvas units; its pixels are made at the window's own resolution.</summary>
public sealed class Picture
{
    /// <summary>Finds the file art/NAME.svg below the content folder; "kit/button-honey#face" is only the part with that id.
    /// A missing picture is logged once and shows as a placeholder.</summary>
    public static Picture Find(string name) => throw new NotImplementedException();

    public string Name => throw new NotImplementedException();
    public Vector2 Size => throw new NotImplementedException();
}
