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
    sealed class Service(string? error, bool answers) : IConsent
    {
        public ConsentStatus Status => ConsentStatus.Required;
        public bool IsFormAvailable => true;
        public bool IsRefused => false;
        public void Update(Action<string?> updated) => Game.Current.Post(() => updated(error));
        public void ShowFormIfRequired(Action<string?> closed)
        {
            if (answers) Game.Current.Post(() => closed(null));
        }

        public void Reset() { }
    }

    [Theory]
    [InlineData(null, true, 0)]
    [InlineData("unreachable", false, 0)]
    [InlineData(null, false, 2)]
    public void The_game_waits_for_the_answer_but_two_seconds_at_the_most(string? error, bool answers, float expected)
    {
        using var quiet = Log.Listen(_ => { });
        var game = new Game();
        game.Register<IConsent>(new Service(error, answers));
        Assert.True(UmpManager.WaitForConsentIfNeeded());
        Assert.True(new Hand(game).WaitUntil(() => !UmpManager.WaitForConsentIfNeeded()));
        Assert.Equal(expected, game.Clock.Real, tolerance: 0.1);
    }

    [Theory]
    [InlineData("YES", true)]
    [InlineData("NO, THANKS", false)]
    public void Who_has_played_is_asked_once_and_a_no_is_respected(string answer, bool isNoted)
    {
        using var fresh = new FreshGame();
        var (game, hand) = (fresh.Game, fresh.Hand);
        Start();
        Assert.Null(Form());
        GameData.SetLevel(5);
        Start();
        hand.Tap(Form()!.Find<PushButton>(answer)!);
        hand.Wait(1);
        Start();
        Assert.Null(Form());

        var notes = new List<string>();
        var analytics = new FirebaseAnalytics(new Notebook(notes));
        analytics.Log("level_start");
        analytics.SetProperty("campaign", "spring");
        Assert.Equal(isNoted ? 2 : 0, notes.Count);

        Canvas? Form() => game.Lasting.Find<Canvas>("Consent");

        void Start()
        {
            var consent = game.Get<IConsent>();
            consent.Update(_ => consent.ShowFormIfRequired(_ => { }));
            hand.Wait(1);
        }
    }

    [Fact]
    public void Nothing_opens_at_home_behind_the_question()
    {
        using var fresh = new FreshGame();
        GameData.SetLevel(5);
        GameData.EnterSession();
        fresh.Game.Lasting.Add(new Splash(new MainScene(null, () => { })) { MustWaitForConsent = UmpManager.WaitForConsentIfNeeded });
        fresh.Hand.Wait(15);
        Assert.Equal(("Home", false), (StateManager.I.CurrentStateName, StateManager.I.IsPopUpShowing));
        fresh.Hand.Tap(fresh.Game.Lasting.Find<Canvas>("Consent")!.Find<PushButton>("YES")!);
        Assert.True(fresh.Hand.WaitUntil(() => StateManager.I.IsPopUpShowing));
    }

    /// <summary>Whatever the order in which things start, in the end there are ads.</summary>
    [Fact]
    public void A_start_of_the_game_ends_with_ads_ready_and_the_banner_in_its_place()
    {
        using var fresh = new FreshGame();
        GameData.SetLevel(12);
        fresh.Game.Lasting.Add(new Splash(new MainScene(null, () => { })) { MustWaitForConsent = UmpManager.WaitForConsentIfNeeded });
        Assert.True(fresh.Hand.WaitUntil(() => AdsManager.I.IsInterstitialAvailable() && AdsManager.I.IsRewardAvailable()));
        Assert.True(fresh.Hand.WaitUntil(() => fresh.Game.Lasting.Find<Canvas>("Banner") is not null));
        Assert.Equal("Home", StateManager.I.CurrentStateName);
        Assert.True(SafeArea.Bottom > 100);
        AdsManager.I.PurchaseRemoveAds();
        Assert.Equal(0, SafeArea.Bottom);
    }
}
