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
    static readonly string[] pageNames = ["account", "ranks", "team", "chat", "mail"];

    public static void Register(Gallery gallery)
    {
        for (var i = 0; i < pageNames.Length; i++)
        {
            var pageIndex = i;
            gallery.Add($"demo-{pageNames[i]}", () => Show(pageIndex));
        }
        RankingGallery.Register(gallery);
        AccountGallery.Register(gallery);
        TeamGallery.Register(gallery);
    }

    static IEnumerator<Wait> Show(int pageIndex)
    {
        Game.Current.Root.Add(new Canvas { Children = [new PlaceView(Places.I.Home)] });
        yield return Wait.For(SignInWithTeam());
        StateManager.I.Open(new SocialUIDemo(pageIndex));
        yield return Wait.Seconds(1);
    }

    /// <summary>Signs in and opens a page of the home screen.</summary>
    public static IEnumerator<Wait> OpenPage<T>(TabType tab, IEnumerator<Wait> signIn, Action<T>? onOpened, int level, float secondsBeforePicture)
        where T : Node
    {
        GameData.SetLevel(level - 1);
        yield return Wait.For(signIn);
        yield return Wait.For(ScreenGallery.GoHome());
        StateHome.I.Pages.Choose(tab);
        if (onOpened is not null)
        {
            yield return Wait.Seconds(1.5f);
            onOpened(StateHome.I.Pages.FindAll<T>().First());
        }
        yield return Wait.Seconds(secondsBeforePicture);
    }

    /// <summary>Starts a cloud with this number of simulated neighbours, and signs in a guest.</summary>
    public static IEnumerator<Wait> SignIn(int neighbourCount)
    {
        var host = Game.Current.Register(new CloudHost(
            new SqliteDatabase(), new() { MaxNeighbours = neighbourCount, Region = "SE" }, Game.Current.Time));
        Game.Current.Register<ICloud>(new LocalCloud(host));
        FirebaseManager.I.WhenInitialized(() => LoginManager.I.SignIn(SignInType.Guest));
        yield return Wait.Until(() => LoginManager.IsLoggedIn && !LoginManager.IsLoggingIn);
    }

    /// <summary>Signs in a player named Anna.</summary>
    public static IEnumerator<Wait> SignInNamed(int neighbourCount)
    {
        yield return Wait.For(SignIn(neighbourCount));
        var isNamed = false;
        UserManager.I.UpdateProfile(new() { ["displayName"] = "Anna", ["country"] = "SE" }, success => isNamed = success);
        yield return Wait.Until(() => isNamed);
    }

    /// <summary>Signs in a player named Anna, and creates a team for her with some chat messages.</summary>
    public static IEnumerator<Wait> SignInWithTeam(int neighbourCount = 60)
    {
        yield return Wait.For(SignInNamed(neighbourCount));
        LeaderboardManager.I.PushToLeaderboard(Cloud.Leaderboards.Players, 34);
        yield return new Request<Fields>(onAnswer => GuildManager.I.Create(new() { ["name"] = "Roses", ["description"] = "We like tea" }, onAnswer));
        var guildId = UserManager.I.CurrentUser!.GetString("guild");
        ChatManager.I.SendPublicMessage(new() { Channel = guildId, Message = "Hello, everybody!" }, TimeSpan.FromDays(7));
        ChatManager.I.SendPublicMessage(
            new() { Channel = guildId, Message = "asked for coins", TypeChat = "donate_coin", IsPublic = true }, TimeSpan.FromDays(1));
        yield return new Request<string>(onAnswer => MailManager.I.Send(
            new(LoginManager.CurrentUser!.Id, "A word to myself"), TimeSpan.FromDays(7), onAnswer));
    }
}
