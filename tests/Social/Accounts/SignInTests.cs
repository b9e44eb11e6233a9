using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.Tests;

public sealed class SignInTests : SocialTest
{
    readonly List<bool> outcomes = [];

    static string? Player => LoginManager.CurrentUser?.Id;

    public SignInTests() => SocialListener.I.OnLoggedIn += outcomes.Add;

    [Fact]
    public void Every_start_ends_signed_in_as_the_same_guest_who_is_forgotten_after_a_month_as_long_as_nobody_would_miss_them()
    {
        AutoLogin.Start();
        Hand.Wait(0.2f);
        var id = Player!;
        Assert.Equal(Game.Get<DataFolder>().DeviceId, id);
        var document = Cloud.Stored[$"User/{id}"];
        Assert.Equal((id, id), (document.Text("firebaseUserId"), document.Text("guestUserId")));
        Assert.Equal(Clock.Date.AddDays(30), document.Stamp("ttl")!.Value.Date);

        UserManager.I.UpdateProfile(new() { ["displayName"] = "Anna" });
        Hand.Wait(0.1f);
        Assert.Equal("Anna", LoginManager.CurrentUser!.DisplayName);
        Game.Register(new LoginManager());
        LoginManager.I.SignIn(SignInType.Guest, guestId: LastLoginInfo.Kept!.FirebaseUserId);
        Hand.Wait(0.1f);
        Assert.Equal(id, Player);
        Assert.False(document.ContainsKey("ttl") || UserManager.I.HasTtl);
        Assert.Equal([true, true], outcomes);
    }

    [Theory]
    [InlineData("connect")]
    [InlineData("call generateAccessToken")]
    [InlineData("sign in")]
    [InlineData("read User")]
    [InlineData("write User")]
    public void Wherever_the_line_is_cut_the_player_is_back_in_the_same_account_once_it_is_whole(string broken)
    {
        LastLoginInfo.Kept = new(SignInType.Facebook, "somebody");
        Cloud.Broken = broken;
        AutoLogin.Start();
        Hand.Wait(29);
        Assert.DoesNotContain(true, outcomes);
        Assert.False(LoginManager.IsLoggingIn);
        Assert.InRange(Cloud.Asked.Count(asked => asked.StartsWith(broken)), 1, 5);

        Cloud.Broken = "-";
        Hand.Wait(61);
        Assert.True(outcomes[^1]);
        Assert.Equal(("somebody", "somebody"), (Player, UserManager.I.CurrentUser!.Text("firebaseUserId")));
    }

    /// <summary>Else no gift is heard of until the next start.</summary>
    [Fact]
    public void A_sign_in_that_was_cut_off_is_made_up_for_also_where_somebody_has_read_the_player_meanwhile()
    {
        Cloud.Broken = "read User";
        AutoLogin.Start();
        Hand.Wait(1);
        Cloud.Broken = "-";
        UserManager.I.LoadUser();
        Hand.Wait(5);
        Assert.Equal([false, true], outcomes);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void However_long_the_line_was_cut_nobody_waits_once_it_is_whole(bool wasThereBefore)
    {
        Cloud.IsCut = !wasThereBefore;
        AutoLogin.Start();
        Hand.Wait(1);
        if (wasThereBefore) LoginManager.I.SignOut();
        Cloud.IsCut = true;
        Hand.Wait(200);
        Assert.False(LoginManager.IsLoggedIn);

        Cloud.IsCut = false;
        Hand.Wait(2.5f);
        Assert.True(LoginManager.IsLoggedIn);
    }

    [Fact]
    public void One_sign_in_runs_at_a_time_and_signing_out_ends_it()
    {
        FirebaseManager.I.OnFirebaseInitialized(true);
        Cloud.IsSlow = true;
        LoginManager.I.SignIn(SignInType.Guest, guestId: "anna");
        LoginManager.I.SignIn(SignInType.Guest, guestId: "bob");
        Assert.Empty(outcomes);
        Cloud.IsSlow = false;
        Hand.Wait(0.1f);
        Assert.Equal(("anna", 1), (Player, outcomes.Count));

        Cloud.IsSlow = true;
        LoginManager.I.SignIn(SignInType.Guest, guestId: "carl");
        Hand.Wait();
        LoginManager.I.SignOut();
        LoginManager.I.SignIn(SignInType.Guest, guestId: "dora");
        Cloud.IsSlow = false;
        Hand.Wait(0.1f);
        Assert.Equal("dora", Player);
        Assert.Equal([true, true], outcomes);
        Assert.DoesNotContain("User/carl", Cloud.Stored.Keys);
    }

    [Fact]
    public void What_is_answered_for_a_former_player_never_lands_in_the_next_ones_document()
    {
        SignIn("anna");
        Cloud.IsSlow = true;
        bool? isSaved = null;
        UserManager.I.UpdateProfile(new() { ["gameData"] = new Fields { ["level"] = 700L } }, success => isSaved = success);
        UserManager.I.LoadUser();
        Action[] late = [.. Cloud.Held];
        Cloud.Held.Clear();
        Cloud.IsSlow = false;
        LoginManager.I.SignOut();
        SignIn("bob");
        foreach (var answer in late) Game.Post(answer);
        Hand.Wait(0.1f);
        Assert.True(isSaved);
        Assert.Equal("bob", UserManager.I.CurrentUser!.Text("displayName"));
        Assert.False(UserManager.I.CurrentUser!.ContainsKey("gameData"));
    }

    [Fact]
    public void An_account_that_this_device_may_not_open_is_given_up_for_the_devices_own()
    {
        LastLoginInfo.Kept = new(SignInType.Facebook, "somebody");
        Cloud.Answers["generateAccessToken"] = asked => asked.Text("uid") == "somebody" ? null : new() { ["accessToken"] = asked.Text("uid") };
        AutoLogin.Start();
        Hand.Wait(5);
        Assert.Equal(Game.Get<DataFolder>().DeviceId, Player);
        Assert.Equal([false, true], outcomes);
    }

    [Fact]
    public void Somebody_who_vouches_for_the_player_opens_the_account_later_too()
    {
        var ada = new Identity("ada", "", "ada");
        LoginManager.I.Providers[SignInType.Facebook] = new Provider(ada);
        SignIn("anna", new() { ["firebaseUserId"] = "anna", ["ttl"] = Stamp.Of(Clock.GetUtcNow()) });
        bool? isLinked = null;
        SocialListener.I.OnLinked += success => isLinked = success;
        LoginManager.I.LinkToProvider(SignInType.Facebook, ada);
        Hand.Wait(0.1f);
        Assert.True(isLinked);
        Assert.Equal(("ada", false), (Cloud.Stored["User/anna"].Text("facebookUserId"), Cloud.Stored["User/anna"].ContainsKey("ttl")));

        Document? found = null;
        UserManager.I.GetUserInfo(SignInType.Facebook, "ada", answer => found = answer.Value);
        LoginManager.I.SignOut();
        LoginManager.I.SignIn(SignInType.Facebook);
        LoginManager.I.AuthToProvider(SignInType.Apple, identity => Assert.Null(identity));
        Hand.Wait(0.1f);
        Assert.Equal("anna", found?.Id);
        Assert.Equal(("pada", SignInType.Facebook), (Player, LastLoginInfo.Kept!.SignInType));
        Assert.False(Cloud.Stored["User/pada"].ContainsKey("ttl"));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Only_an_account_that_is_gone_signs_the_player_out(bool isDeleted)
    {
        SignIn();
        bool? told = null;
        SocialListener.I.OnDeletedAccount += success => told = success;
        Cloud.Broken = isDeleted ? "-" : "deleteAccount";
        UserManager.I.DeleteAccount();
        Hand.Wait(0.1f);
        Assert.Equal((isDeleted, !isDeleted, !isDeleted), (told, LoginManager.IsLoggedIn, LastLoginInfo.Kept is not null));
    }

    sealed class Provider(Identity identity) : IIdentityProvider
    {
        public void SignIn(Action<Identity?> answer) => Game.Current.Post(() => answer(identity));
        public void SignOut(Action signedOut) => signedOut();
    }
}
