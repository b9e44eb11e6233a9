using Trillium.Cloud;
using Trillium.Engine;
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

    void Call(CachingManager? cache = null, string argumentName = "of", string argumentValue = "1") => CloudFunctionManager.I.Call(
        "count", new() { [argumentName] = argumentValue }, answer => answers.Add(answer.Value?.GetString("count") ?? answer.Error!), cache);

    [Fact]
    public void Repeated_call_within_a_second_is_rejected()
    {
        Call();
        Call();
        Call(argumentName: "for");
        Input.Wait();
        Assert.Equal(["Function error.", "1", "2"], answers);
        Clock.Advance(TimeSpan.FromSeconds(1));
        Call();
        Input.Wait();
        Assert.Equal("3", answers[^1]);
    }

    [Fact]
    public void Answers_are_cached_for_a_minute_or_until_cleared()
    {
        Call(cache);
        Call(cache);
        Input.Wait();
        Clock.Advance(TimeSpan.FromSeconds(60));
        Call(cache);
        Assert.Equal(["1", "1", "1"], answers);
        Clock.Advance(TimeSpan.FromSeconds(1));
        Call(cache);
        cache.Clear();
        Call(cache);
        Input.Wait();
        Assert.Equal(["2", "3"], answers[3..]);

        Cloud.FailingRequest = "count";
        Call(cache, argumentValue: "2");
        Input.Wait();
        Cloud.FailingRequest = "-";
        Call(cache, argumentValue: "2");
        Input.Wait();
        Assert.Equal([CloudClient.Unreachable, "4"], answers[5..]);
    }

    [Fact]
    public void Log_tells_why_the_cloud_has_rejected_a_call()
    {
        List<string> logLines = [];
        using var logSubscription = Log.Capture(logLines.Add, LogLevel.Warning);
        Cloud.Answers["count"] = _ => null;
        Cloud.Rejection = CloudClient.Muted;
        Call();
        Input.Wait();
        Cloud.FailingRequest = "count";
        Call(argumentValue: "2");
        Input.Wait();
        Assert.Equal([$"count encountered an error: {CloudClient.Muted}"], logLines);
    }

    [Fact]
    public void Cache_is_cleared_for_another_user()
    {
        Call(cache);
        Input.Wait();
        LoginManager.I.SignOut();
        SignIn("bob");
        Call(cache);
        Input.Wait();
        Assert.Equal(["1", "2"], answers);
    }

    [Fact]
    public void Initialization_callbacks_run_once_and_in_order()
    {
        FirebaseManager.I.OnFirebaseInitialized(false);
        Cloud.FailingRequest = "connect";
        foreach (var name in new[] { "first", "second" }) FirebaseManager.I.WhenInitialized(() => answers.Add(name));
        Input.Wait(59);
        Cloud.FailingRequest = "-";
        FirebaseManager.I.WhenInitialized(() => throw new InvalidOperationException("one that breaks"));
        FirebaseManager.I.WhenInitialized(() => answers.Add("last"));
        Assert.Empty(answers);
        Input.Wait(2);
        FirebaseManager.I.WhenInitialized(() => answers.Add("late"));
        Assert.Equal(["first", "second", "last", "late"], answers);
        Assert.Equal(["connect", "connect"], Cloud.Requests);
    }

    [Fact]
    public void Requests_fail_at_once_before_the_cloud_is_reached()
    {
        FirebaseManager.I.OnFirebaseInitialized(false);
        Call();
        FirestoreManager.I.DeleteData("UserMail", "1", answer => answers.Add(answer.Error!));
        Assert.Equal(["Firebase error.", "Firebase error."], answers);
        Assert.Empty(Cloud.Requests);
    }
}
