using Trillium.Kit;

namespace Trillium.App;

/// <summary>What the seasons change, beside the same without.</summary>
static class SeasonPictures
{
    static readonly string[] changed = ["splash", "home", "level", "level-first", "level-won", "won-clear", "settings"];

    public static void Register(Gallery gallery)
    {
        gallery.AddOnDay(new(2026, 12, 24), "christmas", changed);
        gallery.AddOnDay(new(2026, 4, 5), "easter", changed);
    }
}
