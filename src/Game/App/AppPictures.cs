using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.App;

static class AppPictures
{
    public static void Register(Gallery gallery)
    {
        gallery.Add("splash", () => Start(level: 1, seconds: 1));
        gallery.Add("splash-terms", () => Start(level: 0, seconds: 2));
        gallery.Add("splash-broken", () => new Canvas { Children = [new PlaceView(Places.I.Home), FailureCard.Broken(() => { })] });
        gallery.Add("splash-lost", () => new Canvas
        {
            Children = [new PlaceView(Places.I.Home), FailureCard.Lost("/home/anna/.local/share/Trillium/player/preferences.damaged", () => { })],
        });
        gallery.Add("page-privacy", () => Call(PolicyController.ShowPolicy));
        gallery.Add("splash-terms-cloud", () => Afar(Start(level: 0, seconds: 2)));
        gallery.Add("page-privacy-cloud", () => Afar(Read(PolicyController.ShowPolicy, 0.45f)));
        gallery.Add("page-help", () => Call(HelpShiftManager.ShowFAQs));
        gallery.Add("page-help-neighbours", () => Read(HelpShiftManager.ShowFAQs, 0));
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

    /// <summary>Where players meet behind an address.</summary>
    static IEnumerator<Wait> Afar(IEnumerator<Wait> situation)
    {
        Game.Current.Register<ICloud>(new RemoteCloud("http://127.0.0.1:5200", new()));
        yield return Wait.For(situation);
    }

    static IEnumerator<Wait> Read(Action open, float place)
    {
        yield return Wait.For(Call(open));
        Game.Current.Lasting.Find<ScrollView>()!.ScrollPosition = place;
        yield return Wait.Seconds(0.2f);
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
