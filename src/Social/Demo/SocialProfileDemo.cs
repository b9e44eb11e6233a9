using System.Globalization;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Social;

/// <summary>Page of the test screen for the signed-in user, with several types of sign-in.</summary>
sealed class SocialProfileDemo : DemoPage
{
    const int TestAccountCount = 15;

    readonly InputField nameField = new("Name");
    readonly DropDown countrySelector = new([.. Countries.I.All.Select(country => new DropDownItem(country.Name, country.Flag))]);

    protected override IReadOnlyList<Box> Fields => [nameField, countrySelector];

    protected override IReadOnlyList<(string, Action)> Commands =>
    [
        ("SAVE", () => UserManager.I.UpdateProfile(new()
        {
            ["displayName"] = nameField.Text, ["country"] = Countries.I.All[countrySelector.SelectedIndex].Code,
        })),
        ("GUEST", () => LoginManager.I.SignIn(SignInType.Guest)),
        ("NOBODY", () => LoginManager.I.SignIn(SignInType.Anonymous)),
        ("PERSON", () => LoginManager.I.SignIn(SignInType.Facebook)),
        ("LINK", () => LoginManager.I.AuthToProvider(SignInType.Facebook, Link)),
        ("SIGN OUT", LoginManager.I.SignOut),
        ("DELETE", UserManager.I.DeleteAccount),
        ($"{TestAccountCount} MORE", () => Game.Scope.Run(AutoCreateAndPushLeaderboard(), "Test accounts")),
    ];

    protected override void OnEnable()
    {
        var listener = SocialListener.I;
        listener.OnLoggedIn += UpdateInfo;
        listener.OnLinked += UpdateInfo;
        listener.OnUpdatedProfile += UpdateInfo;
        listener.OnLoggedOut += UpdateInfo;
        UpdateInfo();
    }

    protected override void OnDisable()
    {
        var listener = SocialListener.I;
        listener.OnLoggedIn -= UpdateInfo;
        listener.OnLinked -= UpdateInfo;
        listener.OnUpdatedProfile -= UpdateInfo;
        listener.OnLoggedOut -= UpdateInfo;
    }

    static void Link(Identity? identity)
    {
        if (identity is not null) LoginManager.I.LinkToProvider(SignInType.Facebook, identity);
    }

    void UpdateInfo(bool success)
    {
        UpdateInfo();
        if (!success) Toast.Show("That failed");
    }

    /// <summary>Shows the signed-in user's document.</summary>
    void UpdateInfo()
    {
        var user = UserManager.I.CurrentUser;
        if (user is null)
        {
            Lines = [new(LoginManager.IsLoggingIn ? "Signing in" : "Signed out")];
            return;
        }
        nameField.Text = user.GetString("displayName");
        var countryIndex = Countries.I.All.ToList().FindIndex(each => each.Code == user.GetString("country"));
        if (countryIndex >= 0) countrySelector.SelectedIndex = countryIndex;
        Lines = user.Select(field => new DemoLine($"{field.Key}: {Describe(field.Value)}"));
    }

    static string Describe(object? value) => value switch
    {
        Timestamp timestamp => timestamp.Time.ToString("u", CultureInfo.InvariantCulture),
        Fields fields => $"{fields.Count} values",
        _ => Convert.ToString(value, CultureInfo.InvariantCulture) ?? "",
    };

    /// <summary>Adds players with their own accounts to the leaderboard, then returns to the previous account.</summary>
    static IEnumerator<Wait> AutoCreateAndPushLeaderboard()
    {
        var previousId = LoginManager.CurrentUser?.Id ?? "";
        for (var i = 0; i < TestAccountCount; i++)
        {
            LoginManager.I.SignIn(SignInType.Guest, accountId: $"Test_{Game.Current.Random.Next(1, 100000)}");
            yield return Wait.Until(() => !LoginManager.IsLoggingIn);
            if (LoginManager.HasFailed || LoginManager.CurrentUser is not { } user) break;
            var isDone = false;
            UserManager.I.UpdateProfile(new() { ["displayName"] = user.Id, ["country"] = "VN" }, _ => LeaderboardManager.I.PushToLeaderboard(
                Leaderboards.Players, Game.Current.Random.Next(5, 501), new() { ["displayName"] = user.Id }, callback: _ => isDone = true));
            yield return Wait.Until(() => isDone);
        }
        LoginManager.I.SignIn(SignInType.Guest, accountId: previousId);
    }
}
