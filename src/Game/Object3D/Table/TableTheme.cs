using Trillium.Engine;

namespace Trillium.Object3D;

/// <summary>The look of the 3D table.</summary>
/// <param name="PlaceName">Name of the picture that is shown out of focus beside the table, in a wide window.</param>
/// <param name="ShadowColor">Colour of the shadows in the tray.</param>
public sealed record TableTheme(string PictureName, string PlaceName, Color ShadowColor)
{
    public static readonly TableTheme Everyday = new("table/everyday", "scenes/garden", "#1B5A48");
    public static readonly TableTheme Winter = new("table/winter", "holiday/map-winter", "#0E3B36");
    public static readonly TableTheme Autumn = new("table/autumn", "holiday/map-autumn", "#3A0C28") { FlowerSet = "autumn" };
    public static readonly TableTheme Easter = new("table/easter", "holiday/map-easter", "#3A2678");
    public static readonly TableTheme Valentine = new("table/valentine", "holiday/map-valentine", "#5E0F38");
    public static readonly TableTheme Halloween = new("table/halloween", "holiday/map-halloween", "#221046") { FlowerSet = "autumn" };
    public static readonly TableTheme Thanksgiving = new("table/thanksgiving", "holiday/map-thanksgiving", "#0C3029") { FlowerSet = "autumn" };
    public static readonly TableTheme NewYear = new("table/newyear", "holiday/map-newyear", "#0A1742");

    internal Picture Surroundings => Picture.Find(PlaceName).Blurred;

    /// <summary>Flowers along the bottom of the canvas, see <see cref="Place.FlowerSet"/>.</summary>
    public string FlowerSet { get; init; } = "";
}
