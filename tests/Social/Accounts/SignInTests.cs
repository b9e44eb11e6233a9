using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.Tests;

public sealed class SignInTests : SocialTest
{
    readonly List<bool> outcomes = [];

    static string? CurrentUserId => LoginManager.CurrentUser?.Id;

    public SignInTests() => SocialListener.I.OnLoggedIn += outcomes.Add;

    [Fact]
    public void Each_start_signs_in_the_same_guest_whose_unused_account_expires()
    {
        AutoLogin.Start();
        Input.Wait(0.2f);
        var id = CurrentUserId!;
        Assert.Equal(Game.Get<DataFolder>().DeviceId, id);
        var document = Cloud.Stored[$"User/{id}"];
        Assert.Equal((id, id), (document.GetString("firebaseUserId"), document.GetString("guestUserId")));
        Assert.Equal(Clock.UtcNow.AddDays(30), document.GetTimestamp("ttl")!.Value.Time);

        UserManager.I.UpdateProfile(new() { ["displayName"] = "Anna" });
        Input.Wait(0.1f);
        Game.Register(new LoginManager());
        LoginManager.I.SignIn(SignInType.Guest, accountId: LastLoginInfo.Saved!.AccountId);
        Input.Wait(0.1f);
        Assert.Equal(id, CurrentUserId);
        Assert.False(document.ContainsKey("ttl") || UserManager.I.HasTtl);
        Assert.Equal([true, true], outcomes);
    }

    [Theory]
    [InlineData("connect")]
    [InlineData("call generateAccessToken")]
    [InlineData("sign in")]
    [InlineData("read User")]
    [InlineData("write User")]
    public void Interrupted_sign_in_is_retried_with_the_same_account(string failingRequest)
    {
        LastLoginInfo.Saved = new(SignInType.Facebook, "somebody");
        Cloud.FailingRequest = failingRequest;
        AutoLogin.Start();
        Input.Wait(29);
        Assert.DoesNotContain(true, outcomes);
        Assert.False(LoginManager.IsLoggingIn);
        Assert.InRange(Cloud.Requests.Count(request => request.StartsWith(failingRequest)), 1, 5);

        Cloud.FailingRequest = "-";
        Input.Wait(61);
        Assert.True(outcomes[^1]);
        Assert.Equal(("somebody", "somebody"), (CurrentUserId, UserManager.I.CurrentUser!.GetString("firebaseUserId")));
    }

    [Fact]
    public void Profile_stays_known_while_it_cannot_be_read_but_not_for_another_account()
    {
        SignIn("anna", new() { ["firebaseUserId"] = "anna", ["displayName"] = "Anna", ["guild"] = "roses" });
        Cloud.FailingRequest = "read User";
        UserManager.I.LoadUser();
        UserManager.I.UpdateProfile(new() { ["displayName"] = "Annabel" });
        Input.Wait(0.1f);
        Assert.Equal(("Annabel", true, true),
            (UserManager.I.CurrentUser!.GetString("displayName"), UserManager.I.HaveGuild, LoginManager.NeedsSignIn));

        LoginManager.I.SignIn(SignInType.Guest, accountId: "bob");
        Input.Wait(0.1f);
        Assert.Equal(("bob", null), (CurrentUserId, UserManager.I.CurrentUser));
        // A saved profile is only a part of the document.
        Cloud.Stored["User/bob"] = new() { ["guild"] = "tulips" };
        UserManager.I.UpdateProfile(new() { ["displayName"] = "Bob" });
        Input.Wait(0.1f);
        Assert.Null(UserManager.I.CurrentUser);
        Cloud.FailingRequest = "-";
        UserManager.I.UpdateProfile(new() { ["country"] = "SE" });
        Input.Wait(0.1f);
        Assert.Equal(("Bob", true), (UserManager.I.CurrentUser?.GetString("displayName"), UserManager.I.HaveGuild));
    }

    /// <summary>Unless the sign-in is repeated, the player receives no gifts until the next start.</summary>
    [Fact]
    public void Failed_sign_in_is_retried_even_if_the_user_was_loaded_meanwhile()
    {
        Cloud.FailingRequest = "read User";
        AutoLogin.Start();
        Input.Wait(1);
        Cloud.FailingRequest = "-";
        UserManager.I.LoadUser();
        Input.Wait(5);
        Assert.Equal([false, true], outcomes);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Sign_in_resumes_quickly_after_a_long_outage(bool wasConnected)
    {
        Cloud.IsOffline = !wasConnected;
        AutoLogin.Start();
        Input.Wait(1);
        if (wasConnected) LoginManager.I.SignOut();
        Cloud.IsOffline = true;
        Input.Wait(200);
        Assert.False(LoginManager.IsLoggedIn);

        Cloud.IsOffline = false;
        Input.Wait(2.5f);
        Assert.True(LoginManager.IsLoggedIn);
    }

    [Fact]
    public void Only_one_sign_in_runs_and_signing_out_cancels_it()
    {
        FirebaseManager.I.OnFirebaseInitialized(true);
        Cloud.HoldsAnswers = true;
        LoginManager.I.SignIn(SignInType.Guest, accountId: "anna");
        LoginManager.I.SignIn(SignInType.Guest, accountId: "bob");
        Assert.Empty(outcomes);
        Cloud.HoldsAnswers = false;
        Input.Wait(0.1f);
        Assert.Equal(("anna", 1), (CurrentUserId, outcomes.Count));

        Cloud.HoldsAnswers = true;
        LoginManager.I.SignIn(SignInType.Guest, accountId: "carl");
        Input.Wait();
        LoginManager.I.SignOut();
        LoginManager.I.SignIn(SignInType.Guest, accountId: "dora");
        Cloud.HoldsAnswers = false;
        Input.Wait(0.1f);
        Assert.Equal("dora", CurrentUserId);
        Assert.Equal([true, true], outcomes);
        Assert.DoesNotContain("User/carl", Cloud.Stored.Keys);
    }

    [Fact]
    public void Late_answers_do_not_change_the_next_users_document()
    {
        SignIn("anna");
        Cloud.HoldsAnswers = true;
        bool? isSaved = null;
        UserManager.I.UpdateProfile(new() { ["gameData"] = new Fields { ["level"] = 700L } }, success => isSaved = success);
        UserManager.I.LoadUser();
        Action[] lateAnswers = [.. Cloud.HeldAnswers];
        Cloud.HeldAnswers.Clear();
        Cloud.HoldsAnswers = false;
        LoginManager.I.SignOut();
        SignIn("bob");
        foreach (var answer in lateAnswers) Game.Post(answer);
        Input.Wait(0.1f);
        Assert.True(isSaved);
        Assert.Equal("bob", UserManager.I.CurrentUser!.GetString("displayName"));
        Assert.False(UserManager.I.CurrentUser!.ContainsKey("gameData"));
    }

    /// <summary>The server may be running with an older backup, and its database may fail.</summary>
    /// <param name="isReportedDeleted">Whether the server says that the account was deleted. Another one can claim that with the cloud's id.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Missing_account_is_replaced_by_the_devices_own_until_it_is_back(bool isReportedDeleted)
    {
        LastLoginInfo.Saved = new(SignInType.Facebook, "somebody");
        Fields? answer = null;
        Cloud.Answers["generateAccessToken"] = arguments =>
            arguments.GetString("uid") == "somebody" ? answer : new() { ["accessToken"] = arguments.GetString("uid") };
        AutoLogin.Start();
        Input.Wait(5);
        Assert.Null(CurrentUserId);
        answer = isReportedDeleted ? new() { ["deleted"] = true } : [];
        Input.Wait(200);
        Assert.Equal((Game.Get<DataFolder>().DeviceId, 1), (CurrentUserId, outcomes.Count(success => success)));
        answer = new() { ["accessToken"] = "somebody" };
        // Only the next start tries a deleted account again.
        if (isReportedDeleted) LoginManager.I.SignInAgain();
        Input.Wait(61);
        Assert.Equal(("somebody", 2), (CurrentUserId, outcomes.Count(success => success)));
    }

    /// <summary>The cloud may have linked the device although its answer never arrives.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Linked_account_is_entered_later_if_the_answer_is_lost(bool isLinked)
    {
        SignIn("anna");
        Cloud.FailingRequest = "sign in";
        LoginManager.I.SignIn(SignInType.Facebook, new("ada", "", "ada"), accountId: "pada");
        Input.Wait(1);
        Game.Register(new LoginManager());
        Cloud.FailingRequest = "-";
        Cloud.Answers["generateAccessToken"] = arguments =>
            arguments.GetString("uid") is var id && (isLinked || id != "pada") ? new() { ["accessToken"] = id } : [];
        for (var start = 0; start < 2; start++)
        {
            LoginManager.I.SignInAgain();
            Input.Wait(1);
            Assert.Equal(isLinked ? "pada" : "anna", CurrentUserId);
        }
        Assert.Equal(isLinked ? 2 : 3, Cloud.Requests.Count(request => request == "call generateAccessToken"));
    }

    /// <summary>This happens if the administrator starts the server with the wrong data for a while.</summary>
    [Fact]
    public void Player_changes_to_the_account_of_another_cloud_and_back_while_the_game_is_open()
    {
        foreach (var cloud in new[] { "other", "own" })
        {
            Cloud.Id = cloud;
            LastLoginInfo.Saved = new(SignInType.Guest, $"anna_{cloud}");
        }
        AutoLogin.Start();
        foreach (var cloud in new[] { "own", "other", "own" })
        {
            Cloud.Id = cloud;
            // This cloud rejects a request that the game has sent for the account of the previous one.
            LoginManager.OnCloudError(CloudClient.AccountGone);
            Input.Wait(5);
            Assert.Equal($"anna_{cloud}", CurrentUserId);
        }
    }

    [Fact]
    public void Linked_account_does_not_expire_and_is_found_by_the_provider_user_id()
    {
        var ada = new Identity("ada", "", "ada");
        LoginManager.I.Providers[SignInType.Facebook] = new FakeIdentityProvider(ada);
        SignIn("anna", new() { ["firebaseUserId"] = "anna", ["ttl"] = Timestamp.From(Clock.GetUtcNow()) });
        bool? isLinked = null;
        SocialListener.I.OnLinked += success => isLinked = success;
        LoginManager.I.LinkToProvider(SignInType.Facebook, ada);
        Input.Wait(0.1f);
        Assert.True(isLinked);
        Assert.Equal(("ada", false), (Cloud.Stored["User/anna"].GetString("facebookUserId"), Cloud.Stored["User/anna"].ContainsKey("ttl")));

        Document? found = null;
        UserManager.I.GetUserInfo(SignInType.Facebook, "ada", answer => found = answer.Value);
        LoginManager.I.SignOut();
        LoginManager.I.SignIn(SignInType.Facebook);
        LoginManager.I.AuthToProvider(SignInType.Apple, identity => Assert.Null(identity));
        Input.Wait(0.1f);
        Assert.Equal("anna", found?.Id);
        Assert.Equal(("pada", SignInType.Facebook), (CurrentUserId, LastLoginInfo.Saved!.SignInType));
        Assert.False(Cloud.Stored["User/pada"].ContainsKey("ttl"));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Only_a_successful_deletion_signs_the_player_out(bool isDeleted)
    {
        SignIn();
        bool? result = null;
        SocialListener.I.OnDeletedAccount += success => result = success;
        Cloud.FailingRequest = isDeleted ? "-" : "deleteAccount";
        UserManager.I.DeleteAccount();
        Input.Wait(0.1f);
        Assert.Equal((isDeleted, !isDeleted, !isDeleted), (result, LoginManager.IsLoggedIn, LastLoginInfo.Saved is not null));
    }

    [Fact]
    public void Account_is_not_reported_as_deleted_by_a_cloud_that_never_knew_it()
    {
        SignIn();
        bool? result = null;
        SocialListener.I.OnDeletedAccount += success => result = success;
        (Cloud.Id, Cloud.Rejection, Cloud.Answers["deleteAccount"]) = ("other", CloudClient.AccountGone, _ => null);
        UserManager.I.DeleteAccount();
        Input.Wait(0.1f);
        Assert.False(result);
    }

    sealed class FakeIdentityProvider(Identity identity) : IIdentityProvider
    {
        public void SignIn(Action<Identity?> callback) => Game.Current.Post(() => callback(identity));
        public void SignOut(Action onSignedOut) => onSignedOut();
    }
}
