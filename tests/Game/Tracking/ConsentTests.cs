using Trillium.Ads;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Tools;
using Trillium.Tracking;

namespace Trillium.Tests;

public sealed class ConsentTests
{
    sealed class FakeConsentService(string? error, bool isFormClosed) : IConsent
    {
        public ConsentStatus Status => ConsentStatus.Required;
        public bool IsRefused => false;
        public bool IsGranted => false;
        public void Update(Action<string?> onUpdated) => Game.Current.Post(() => onUpdated(error));
        public void ShowFormIfRequired(Action<string?> onClosed)
        {
            if (isFormClosed) Game.Current.Post(() => onClosed(null));
        }

        public void Reset() { }
    }

    [Theory]
    [InlineData(null, true, 0)]
    [InlineData("unreachable", false, 0)]
    [InlineData(null, false, 2)]
    public void Game_waits_for_consent_for_at_most_two_seconds(string? error, bool isFormClosed, float expectedSeconds)
    {
        using var mutedLog = Log.Capture(_ => { });
        var game = new Game();
        game.Register<IConsent>(new FakeConsentService(error, isFormClosed));
        Assert.True(UmpManager.WaitForConsentIfNeeded());
        Assert.True(new InputSimulator(game).WaitUntil(() => !UmpManager.WaitForConsentIfNeeded()));
        Assert.Equal(expectedSeconds, game.Clock.Real, tolerance: 0.1);
    }

    [Theory]
    [InlineData("YES", true)]
    [InlineData("NO, THANKS", false)]
    public void Consent_is_requested_once_after_the_first_level_and_a_refusal_is_respected(string buttonText, bool isTracked)
    {
        using var fresh = new FreshGame();
        var (game, input) = (fresh.Game, fresh.Input);
        RequestConsent();
        Assert.Null(FindForm());
        GameData.SetLevel(5);
        RequestConsent();
        input.Tap(FindForm()!.Find<PushButton>(buttonText)!);
        input.Wait(1);
        RequestConsent();
        Assert.Null(FindForm());

        var events = new List<string>();
        var analytics = new FirebaseAnalytics(new RecordingAnalytics(events));
        analytics.Log("level_start");
        analytics.SetUserProperty("campaign", "spring");
        Assert.Equal(isTracked ? 2 : 0, events.Count);

        Canvas? FindForm() => game.Persistent.Find<Canvas>("Consent");

        void RequestConsent()
        {
            var consent = game.Get<IConsent>();
            consent.Update(_ => consent.ShowFormIfRequired(_ => { }));
            input.Wait(1);
        }
    }

    /// <summary>The first question has promised that the notes never leave this computer.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Player_is_asked_again_before_a_server_receives_anything(bool hasAnsweredInEarlierVersion)
    {
        using var fresh = new FreshGame();
        GameData.SetLevel(5);
        var consent = fresh.Game.Get<IConsent>();
        if (hasAnsweredInEarlierVersion) LocalConsent.Answer.Value = "yes";
        else consent.Choose(true);
        ConsentStatus GetStatus()
        {
            consent.Update(_ => { });
            return consent.Status;
        }
        Assert.Equal((ConsentStatus.Obtained, true), (GetStatus(), IConsent.AllowsSending));
        fresh.Game.Register<ICloud>(new RemoteCloud("http://127.0.0.1:5200", new()));
        Assert.Equal((ConsentStatus.Required, false), (GetStatus(), IConsent.AllowsSending));
        consent.Choose(true);
        Assert.Equal((ConsentStatus.Obtained, true), (GetStatus(), IConsent.AllowsSending));
    }

    [Fact]
    public void No_popup_opens_on_the_home_screen_behind_the_consent_form()
    {
        using var fresh = new FreshGame();
        GameData.SetLevel(5);
        GameData.EnterSession();
        fresh.Game.Persistent.Add(new Splash(new MainScene(null, () => { })) { MustWaitForConsent = UmpManager.WaitForConsentIfNeeded });
        fresh.Input.Wait(15);
        Assert.Equal(("Home", false), (StateManager.I.CurrentStateName, StateManager.I.IsPopUpShowing));
        fresh.Input.Tap(fresh.Game.Persistent.Find<Canvas>("Consent")!.Find<PushButton>("YES")!);
        Assert.True(fresh.Input.WaitUntil(() => StateManager.I.IsPopUpShowing));
    }

    /// <summary>Ads start although the player has not answered the consent form.</summary>
    [Fact]
    public void Ads_are_ready_after_the_start_and_buying_their_removal_frees_the_space_of_the_banner()
    {
        using var fresh = new FreshGame();
        GameData.SetLevel(12);
        fresh.Game.Persistent.Add(new Splash(new MainScene(null, () => { })) { MustWaitForConsent = UmpManager.WaitForConsentIfNeeded });
        Assert.True(fresh.Input.WaitUntil(() => AdsManager.I.IsInterstitialAvailable() && AdsManager.I.IsRewardAvailable()));
        Assert.True(fresh.Input.WaitUntil(() => fresh.Game.Persistent.Find<Canvas>("Banner") is not null));
        Assert.Equal("Home", StateManager.I.CurrentStateName);
        Assert.True(SafeArea.BottomInset > 100);
        AdsManager.I.PurchaseRemoveAds();
        Assert.Equal(0, SafeArea.BottomInset);
    }
}
