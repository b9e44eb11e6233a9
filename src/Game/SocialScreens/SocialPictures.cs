using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

static class SocialPictures
{
    public static void Register(Gallery gallery)
    {
        string[] pages = ["account", "ranks", "team", "chat", "mail"];
        for (var i = 0; i < pages.Length; i++)
        {
            var page = i;
            gallery.Add($"demo-{pages[i]}", () => Show(page));
        }
    }

    static IEnumerator<Wait> Show(int page)
    {
        Game.Current.Root.Add(new Canvas { Children = [new PlaceView(Places.I.Home)] });
        FirebaseManager.I.Start();
        AutoLogin.Start();
        yield return Wait.Until(() => LoginManager.IsLoggedIn && !LoginManager.IsLoggingIn);
        StateManager.I.Open(new SocialUIDemo(page));
        yield return Wait.Seconds(1);
    }
}
