using Trillium.Engine;

namespace Trillium.Object3D;

/// <summary>How the table is laid: its picture, on which the tray and the holder lie, and the colour of shadows on the tray's felt.</summary>
public sealed record TableTheme(string Picture, Color Shade)
{
    public static readonly TableTheme Everyday = new("table/everyday", "#1B5A48");
    public static readonly TableTheme Winter = new("table/winter", "#0E3B36");
    public static readonly TableTheme Autumn = new("table/autumn", "#3A0C28") { Flowers = "autumn" };
    public static readonly TableTheme Easter = new("table/easter", "#3A2678");
    public static readonly TableTheme Valentine = new("table/valentine", "#5E0F38");
    public static readonly TableTheme Halloween = new("table/halloween", "#221046") { Flowers = "autumn" };
    public static readonly TableTheme Thanksgiving = new("table/thanksgiving", "#0C3029") { Flowers = "autumn" };
    public static readonly TableTheme NewYear = new("table/newyear", "#0A1742");

    /// <summary>Those that grow along the foot of the canvas, as at a place.</summary>
    public string Flowers { get; init; } = "";
}
