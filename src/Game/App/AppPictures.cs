using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.App;

static class AppPictures
{
    public static void Register(Gallery gallery)
    {
        gallery.Add("splash", () => Start(level: 1, seconds: 1));
        gallery.Add("splash-terms", () => Start(level: 0, seconds: 2));
        gallery.Add("splash-broken", () => new Canvas { Children = [new PlaceView(Places.I.Home), new FailureCard(() => { })] });
        gallery.Add("page-privacy", () => Call(PolicyController.ShowPolicy));
        gallery.Add("page-help", () => Call(HelpShiftManager.ShowFAQs));
        gallery.Add("loading", () => Call(() => RestorePanel.I.Show("LOADING")));
        gallery.Add("loading-message", () => Call(() => RestorePanel.I.Show("Please check <br>your internet connection")));
        gallery.Add("loading-ad", () => Call(() => RestorePanel.I.Show(RestorePanel.AdLoading)));
        gallery.Add("loading-ad-break", () => Call(() => RestorePanel.I.Show(RestorePanel.AdBreak), seconds: 0.9f));
        gallery.Add("notice-unsaved", () => Call(() => Game.Current.Lasting.Add(new SaveNotice(() => true))));
        foreach (var (name, place) in new[] { ("player", 1f), ("events", 0.5f), ("ads", 0) })
            gallery.AddForTesters($"developer-{name}", () => Call(() => ShowCommands(place)));
    }

    sealed class Nowhere() : Scene("Nowhere")
    {
        protected override Node Build() => new();
    }

    static IEnumerator<Wait> Start(int level, float seconds)
    {
        GameData.SetLevel(level);
        Game.Current.Lasting.Add(new Splash(new Nowhere()));
        yield return Wait.Seconds(seconds);
    }

    static void ShowCommands(float place)
    {
        DeveloperPanel.I!.Toggle();
        Game.Current.Scope.After(0.2f, () => DeveloperPanel.I.Find<ScrollView>()!.ScrollPosition = place);
    }

    static IEnumerator<Wait> Call(Action open, float seconds = 0.5f)
    {
        Game.Current.Root.Add(new Canvas { Children = [new PlaceView(Places.I.Home)] });
        open();
        yield return Wait.Seconds(seconds);
    }
}
