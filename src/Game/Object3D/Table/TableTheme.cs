using Trillium.Engine;

namespace Trillium.Object3D;

/// <summary>How the table is laid: its picture, on which the tray and the holder lie, and the colour of shadows on the tray's felt.</summary>
public sealed record TableTheme(string Picture, Color Shade)
{
    public static readonly TableTheme Everyday = new("table/everyday", "#1B5A48");
    public static readonly TableTheme Winter = new("table/winter", "#0E3B36");
    public static readonly TableTheme Autumn = new("table/autumn", "#3A0C28");
    public static readonly TableTheme Easter = new("table/easter", "#3A2678");
}
