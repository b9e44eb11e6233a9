using Trillium.Kit;

namespace Trillium.App;

/// <summary>What the seasons change, beside the same without.</summary>
static class SeasonPictures
{
    static readonly string[] changed = ["splash", "home", "level", "level-first", "level-won", "won-clear", "settings"];
    static readonly string[] inSnow = ["shop", "shop-below", "pass", "ranking", "team", "teams"];

    public static void Register(Gallery gallery)
    {
        gallery.AddOnDay(new(2026, 12, 24), "christmas", [.. changed, .. inSnow]);
        gallery.AddOnDay(new(2026, 4, 5), "easter", changed);
    }
}
