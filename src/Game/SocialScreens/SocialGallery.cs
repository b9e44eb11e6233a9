using Trillium.App;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Social;

namespace Trillium.SocialScreens;

static class SocialGallery
{
    static readonly string[] pages = ["account", "ranks", "team", "chat", "mail"];

    public static void Register(Gallery gallery)
    {
        for (var i = 0; i < pages.Length; i++)
        {
            var page = i;
            gallery.Add($"demo-{pages[i]}", () => Show(page));
        }
        RankingGallery.Register(gallery);
        AccountGallery.Register(gallery);
        TeamGallery.Register(gallery);
    }

    static IEnumerator<Wait> Show(int page)
    {
        Game.Current.Root.Add(new Canvas { Children = [new PlaceView(Places.I.Home)] });
        yield return Wait.For(SignInWithTeam());
        StateManager.I.Open(new SocialUIDemo(page));
        yield return Wait.Seconds(1);
    }

    /// <summary>Signs in and opens a page of the home screen.</summary>
    public static IEnumerator<Wait> OpenPage<T>(TabType tab, IEnumerator<Wait> signIn, Action<T>? then, int level, float seconds) where T : Node
    {
        GameData.SetLevel(level - 1);
        yield return Wait.For(signIn);
        yield return Wait.For(ScreenGallery.GoHome());
        StateHome.I.Pages.Choose(tab);
        if (then is not null)
        {
            yield return Wait.Seconds(1.5f);
            then(StateHome.I.Pages.FindAll<T>().First());
        }
        yield return Wait.Seconds(seconds);
    }

    /// <summary>Signs in a guest in a cloud with neighbours.</summary>
    public static IEnumerator<Wait> SignIn(int neighbours)
    {
        var host = Game.Current.Register(new CloudHost(new SqliteDatabase(), new() { Neighbours = neighbours, Region = "SE" }, Game.Current.Time));
        Game.Current.Register<ICloud>(new LocalCloud(host));
        FirebaseManager.I.WhenInitialized(() => LoginManager.I.SignIn(SignInType.Guest));
        yield return Wait.Until(() => LoginManager.IsLoggedIn && !LoginManager.IsLoggingIn);
    }

    /// <summary>Signs in a player named Anna.</summary>
    public static IEnumerator<Wait> SignInNamed(int neighbours)
    {
        yield return Wait.For(SignIn(neighbours));
        var isNamed = false;
        UserManager.I.UpdateProfile(new() { ["displayName"] = "Anna", ["country"] = "SE" }, success => isNamed = success);
        yield return Wait.Until(() => isNamed);
    }

    /// <summary>Signs in Anna, who has a team of her own with some chat messages.</summary>
    public static IEnumerator<Wait> SignInWithTeam(int neighbours = 60)
    {
        yield return Wait.For(SignInNamed(neighbours));
        LeaderboardManager.I.PushToLeaderboard(Cloud.Leaderboards.Players, 34);
        yield return new Reply<Fields>(answer => GuildManager.I.Create(new() { ["name"] = "Roses", ["description"] = "We like tea" }, answer));
        var guild = UserManager.I.CurrentUser!.GetString("guild");
        ChatManager.I.SendPublicMessage(new() { Channel = guild, Message = "Hello, everybody!" }, TimeSpan.FromDays(7));
        ChatManager.I.SendPublicMessage(
            new() { Channel = guild, Message = "asked for coins", TypeChat = "donate_coin", IsPublic = true }, TimeSpan.FromDays(1));
        yield return new Reply<string>(answer => MailManager.I.Send(
            new(LoginManager.CurrentUser!.Id, "A word to myself"), TimeSpan.FromDays(7), answer));
    }
}
