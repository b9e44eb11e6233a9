using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>Pictures of the splash screen, text pages, notices and the developer panel that <c>./tool gallery</c> draws for developers.</summary>
static class AppGallery
{
    public static void Register(Gallery gallery)
    {
        gallery.Add("splash", () => ShowSplash(levelIndex: 1, seconds: 1));
        gallery.Add("splash-terms", () => ShowSplash(levelIndex: 0, seconds: 2));
        gallery.Add("splash-terms-player", () =>
        {
            Game.Current.Register(new StartOptions { Player = "Annabel" });
            return ShowSplash(levelIndex: 0, seconds: 2);
        });
        gallery.Add("splash-broken", () => new Canvas { Children = [new PlaceView(Places.I.Home), FailureCard.ForStartupError(() => { })] });
        gallery.Add("splash-lost", () => new Canvas
        {
            Children =
            [
                new PlaceView(Places.I.Home), FailureCard.ForLostProgress("/home/anna/.local/share/Trillium/player/preferences.damaged", () => { }),
            ],
        });
        gallery.Add("page-privacy", () => Show(PolicyController.ShowPolicy));
        gallery.Add("splash-terms-cloud", () => WithRemoteCloud(ShowSplash(levelIndex: 0, seconds: 2)));
        gallery.Add("page-privacy-cloud", () => WithRemoteCloud(ShowScrolled(PolicyController.ShowPolicy, 0)));
        gallery.Add("page-help", () => Show(HelpShiftManager.ShowFAQs));
        gallery.Add("page-help-neighbours", () => ShowScrolled(HelpShiftManager.ShowFAQs, 0));
        gallery.Add("loading", () => Show(() => RestorePanel.I.Show("LOADING")));
        gallery.Add("loading-message", () => Show(() => RestorePanel.I.Show("Please check <br>your internet connection")));
        gallery.Add("loading-ad", () => Show(() => RestorePanel.I.Show(RestorePanel.AdLoadingText)));
        gallery.Add("loading-ad-break", () => Show(() => RestorePanel.I.Show(RestorePanel.AdBreakText), seconds: 0.9f));
        gallery.Add("notice-unsaved", () => Show(() => Game.Current.Persistent.Add(new SaveErrorNotice(() => true))));
        foreach (var (name, scrollPosition) in new[] { ("player", 1f), ("events", 0.5f), ("ads", 0) })
            gallery.AddInDeveloperMode($"developer-{name}", () => Show(() => ShowDeveloperPanel(scrollPosition)));
    }

    sealed class EmptyScene() : Scene("Nowhere")
    {
        protected override Node Build() => new();
    }

    static IEnumerator<Wait> ShowSplash(int levelIndex, float seconds)
    {
        GameData.SetLevel(levelIndex);
        Game.Current.Persistent.Add(new Splash(new EmptyScene()));
        yield return Wait.Seconds(seconds);
    }

    /// <summary>Registers a remote cloud, then runs the steps that show a screen.</summary>
    static IEnumerator<Wait> WithRemoteCloud(IEnumerator<Wait> steps)
    {
        Game.Current.Register<ICloud>(new RemoteCloud("http://127.0.0.1:5200", new()));
        yield return Wait.For(steps);
    }

    static IEnumerator<Wait> ShowScrolled(Action open, float scrollPosition)
    {
        yield return Wait.For(Show(open));
        Game.Current.Persistent.Find<ScrollView>()!.ScrollPosition = scrollPosition;
        yield return Wait.Seconds(0.2f);
    }

    static void ShowDeveloperPanel(float scrollPosition)
    {
        DeveloperPanel.I!.Toggle();
        Game.Current.Scope.After(0.2f, () => DeveloperPanel.I.Find<ScrollView>()!.ScrollPosition = scrollPosition);
    }

    static IEnumerator<Wait> Show(Action open, float seconds = 0.5f)
    {
        Game.Current.Root.Add(new Canvas { Children = [new PlaceView(Places.I.Home)] });
        open();
        yield return Wait.Seconds(seconds);
    }
}
