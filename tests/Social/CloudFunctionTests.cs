using Trillium.Cloud;
using Trillium.Social;

namespace Trillium.Tests;

public sealed class CloudFunctionTests : SocialTest
{
    readonly CachingManager cache = new();
    readonly List<string> answers = [];

    public CloudFunctionTests()
    {
        SignIn();
        var count = 0;
        Cloud.Answers["count"] = _ => new() { ["count"] = $"{++count}" };
    }

    void Ask(CachingManager? cache = null, string name = "of", string value = "1") => CloudFunctionManager.I.Call(
        "count", new() { [name] = value }, answer => answers.Add(answer.Value?.Text("count") ?? answer.Error!), cache);

    [Fact]
    public void A_change_is_made_once_however_often_the_button_is_pressed()
    {
        Ask();
        Ask();
        Ask(name: "for");
        Hand.Wait();
        Assert.Equal(["Function error.", "1", "2"], answers);
        Clock.Pass(TimeSpan.FromSeconds(1));
        Ask();
        Hand.Wait();
        Assert.Equal("3", answers[^1]);
    }

    [Fact]
    public void What_was_read_is_known_for_a_minute_and_asked_anew_after_a_change()
    {
        Ask(cache);
        Ask(cache);
        Hand.Wait();
        Clock.Pass(TimeSpan.FromSeconds(60));
        Ask(cache);
        Assert.Equal(["1", "1", "1"], answers);
        Clock.Pass(TimeSpan.FromSeconds(1));
        Ask(cache);
        cache.Clear();
        Ask(cache);
        Hand.Wait();
        Assert.Equal(["2", "3"], answers[3..]);

        Cloud.Broken = "count";
        Ask(cache, value: "2");
        Hand.Wait();
        Cloud.Broken = "-";
        Ask(cache, value: "2");
        Hand.Wait();
        Assert.Equal([CloudClient.Cut, "4"], answers[5..]);
    }

    [Fact]
    public void Another_player_never_gets_the_former_ones_answers()
    {
        Ask(cache);
        Hand.Wait();
        LoginManager.I.SignOut();
        SignIn("bob");
        Ask(cache);
        Hand.Wait();
        Assert.Equal(["1", "2"], answers);
    }

    [Fact]
    public void Whoever_waits_for_the_cloud_is_called_once_and_in_order_however_long_it_takes()
    {
        FirebaseManager.I.OnFirebaseInitialized(false);
        Cloud.Broken = "connect";
        foreach (var name in new[] { "first", "second" }) FirebaseManager.I.WhenInitialized(() => answers.Add(name));
        Hand.Wait(59);
        Cloud.Broken = "-";
        FirebaseManager.I.WhenInitialized(() => throw new InvalidOperationException("one that breaks"));
        FirebaseManager.I.WhenInitialized(() => answers.Add("last"));
        Assert.Empty(answers);
        Hand.Wait(2);
        FirebaseManager.I.WhenInitialized(() => answers.Add("late"));
        Assert.Equal(["first", "second", "last", "late"], answers);
        Assert.Equal(["connect", "connect"], Cloud.Asked);
    }

    [Fact]
    public void Before_the_cloud_is_reached_everybody_is_refused_at_once()
    {
        FirebaseManager.I.OnFirebaseInitialized(false);
        Ask();
        FirestoreManager.I.DeleteData("UserMail", "1", answer => answers.Add(answer.Error!));
        Assert.Equal(["Firebase error.", "Firebase error."], answers);
        Assert.Empty(Cloud.Asked);
    }
}
