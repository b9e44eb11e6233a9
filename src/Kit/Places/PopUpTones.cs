using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Colours for blurred background scenes behind popups.</summary>
static class PopUpTones
{
    public static readonly BackdropTone Bright = new(1.3f, "#3499C4", "#32A49A", "#3FB896", "#58D2A8", Light: "#7DF2CF", Ground: "#1C6E50");
    public static readonly BackdropTone Garden = Bright with { LowerMiddle = "#34A288", Bottom = "#359C78" };
    public static readonly BackdropTone Autumn = new(1, "#9C5464", "#A05C5C", "#BC7474", "#DC9890", Light: "#FFB070", Ground: "#742C26");
    public static readonly BackdropTone Lavender = new(1.2f, "#A57ADC", "#9C80E0", "#B79AEE", "#D8C8FF", Light: "#FF9AD8", Ground: "#3E2680");
    public static readonly BackdropTone Night = new(1.25f, "#8FB0F0", "#8FBCEC", "#C0DCFF", "#FFFFFF", Light: "#6FB4FF", Ground: "#133F5C");
    public static readonly BackdropTone Snow = new(1.6f, "#3F8CC0", "#4A93C4", "#68A9D2", "#86C0E0", Light: "#9BE4FF", Ground: "#215596");

    /// <summary>For scenes in evening light, instead of their own tones.</summary>
    public static readonly BackdropTone Evening = new(0.35f, "#8A50C4", "#CC5C9E", "#E47090", "#F4A48C", Light: "#FFB48C", Ground: "#662A68");
    public static readonly BackdropTone Moon = new(0.7f, "#4A72E0", "#4C80E0", "#5C94D0", "#7CB0E0", Light: "#8CB8FF", Ground: "#1D3F86");
}
