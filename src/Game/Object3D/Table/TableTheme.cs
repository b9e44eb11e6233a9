using Trillium.Engine;

namespace Trillium.Object3D;

/// <summary>The look of the 3D table.</summary>
/// <param name="PictureName">Name of the picture. In a wide window, its parts "table" (the planks), "edge" (the decoration of the far edge) and
/// "on-table" (tray and holder) are drawn separately. Its planks lie exactly as in the other pictures.</param>
/// <param name="ShadowColor">Colour of the shadows in the tray.</param>
public sealed record TableTheme(string PictureName, Color ShadowColor)
{
    public static readonly TableTheme Everyday = new("table/everyday", "#1B5A48");
    public static readonly TableTheme Winter = new("table/winter", "#0E3B36");
    public static readonly TableTheme Autumn = new("table/autumn", "#3A0C28") { FlowerSet = "autumn" };
    public static readonly TableTheme Easter = new("table/easter", "#3A2678");
    public static readonly TableTheme Valentine = new("table/valentine", "#5E0F38");
    public static readonly TableTheme Halloween = new("table/halloween", "#221046") { FlowerSet = "autumn" };
    public static readonly TableTheme Thanksgiving = new("table/thanksgiving", "#0C3029") { FlowerSet = "autumn" };
    public static readonly TableTheme NewYear = new("table/newyear", "#0A1742");

    /// <summary>Flowers along the bottom of the canvas, see <see cref="Kit.Place.FlowerSet"/>.</summary>
    public string FlowerSet { get; init; } = "";
}
