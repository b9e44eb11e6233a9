using Trillium.Kit;

namespace Trillium.App;

/// <summary>Pictures of seasonal screens that <c>./tool gallery</c> draws for developers.</summary>
static class SeasonGallery
{
    static readonly string[] seasonalScreens = ["splash", "home", "level", "level-first", "level-won", "won-clear", "settings"];
    static readonly string[] winterScreens = ["shop", "shop-below", "pass", "ranking", "team", "teams"];

    public static void Register(Gallery gallery)
    {
        gallery.AddOnDate(new(2026, 12, 24), "christmas", [.. seasonalScreens, .. winterScreens]);
        gallery.AddOnDate(new(2026, 4, 5), "easter", seasonalScreens);
    }
}
