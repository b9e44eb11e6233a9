using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Identity;

static class IdentityGallery
{
    public static void Register(Gallery gallery) => gallery.Add("achievements", Show);

    static IEnumerator<Wait> Show()
    {
        GameData.SetLevel(63);
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        var controller = Features.I.Get<PlayServicesController>();
        for (var level = 1; level <= 63; level++) controller.OnLevelEnd(new(level, level == 45 ? LevelOutcome.Lost : LevelOutcome.Won, 0));
        yield return Wait.Seconds(0.5f);
        controller.OnClickShowAchievements();
        yield return Wait.Seconds(1.5f);
    }
}
