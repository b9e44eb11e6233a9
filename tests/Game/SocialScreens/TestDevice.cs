using Trillium.App;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Social;
using Trillium.SocialScreens;

namespace Trillium.Tests;

/// <summary>A machine with the game on it. Several of them meet in one cloud, and each can be switched off at any moment.</summary>
sealed class TestDevice : IDisposable
{
    readonly TemporaryFolder folder = new();
    readonly CloudHost host;
    readonly DeviceKey key = new();
    readonly HandClock clock = new();
    Game game = null!;
    Hand hand = null!;

    public TestDevice(CloudHost host, int level)
    {
        this.host = host;
        Start(() => GameData.SetLevel(level));
    }

    public BreakingCloud Cloud { get; private set; } = null!;

    /// <summary>Who sits before it.</summary>
    public string Person { get; set; } = "Ada";

    public string Account => Do(() => SocialAccountData.UserID);
    public int Level => Do(GameData.GetCurrentLevel);

    public void Dispose()
    {
        game.Pause(true);
        folder.Dispose();
    }

    public void Do(Action action, float seconds = 0.1f)
    {
        game.Post(action);
        hand.Wait(seconds);
    }

    public T Do<T>(Func<T> ask)
    {
        T answer = default!;
        Do(() => { answer = ask(); });
        return answer;
    }

    /// <summary>Shows a code that opens this account on another device.</summary>
    public string ShowCode()
    {
        var code = "";
        Do(() =>
        {
            game.Scope.Run(CloudSave.I.Share(_ => CloudFunctionManager.I.Call(
            CloudFunction.CreateDeviceCode, [], answer => code = answer.Value!.GetString("code"))));
        }, seconds: 1.2f);
        return code;
    }

    /// <summary>The window is minimised for a while.</summary>
    public void Rest(TimeSpan time)
    {
        game.Pause(true);
        clock.Pass(time);
        game.Pause(false);
        hand.Wait(0.1f);
    }

    /// <summary>The window was closed in the midst of something, and is opened again.</summary>
    public void Restart()
    {
        Do(() => Storage.I.Close());
        Start();
    }

    /// <summary>The next start finds neither the progress nor its former version whole.</summary>
    public void Damage(bool isCut = false)
    {
        Do(() => Storage.I.Close());
        foreach (var file in Directory.GetFiles(folder.Path, "preferences*", SearchOption.AllDirectories)) File.WriteAllText(file, "damaged");
        Start(() => Cloud.IsOffline = isCut);
    }

    /// <summary>The window is closed in order.</summary>
    /// <param name="patience">On a busy machine an answer takes its time.</param>
    public void Close(double patience = 60) => Program.End(game, patience);

    /// <summary>Comes home, where progress is settled, and stays for a while.</summary>
    public void VisitHome() => Do(() =>
    {
        StateHome.I.Pages.ShowHome();
        game.Scope.Run(CloudSave.I.Sync());
    }, seconds: 3);

    /// <summary>Presses what stands on the uppermost popup, and says yes to all questions, until nothing more is asked or
    /// the player has had enough.</summary>
    public void AnswerAll(string code, Func<bool>? isEnough = null)
    {
        for (var i = 0; i < 60 && isEnough?.Invoke() != true; i++)
        {
            Do(() =>
            {
                if (StateManager.I.IsShielded || StateManager.I.ShowingPopups.LastOrDefault() is not { IsClosing: false } popUp) return;
                if (popUp.FindAll<InputField>().FirstOrDefault() is { } field) field.Text = code;
                popUp.FindAll<PushButton>().Last(button => button is { IsActive: true, Interactable: true }).Click();
            }, seconds: 0.2f);
        }
    }

    /// <summary>Deletes the account that it is in, and all progress with it.</summary>
    public void DeleteAccount()
    {
        Do(() => { SocialPopUpManager.ShowPopUp(new SocialPopUpDeleteAccount()); }, seconds: 1);
        Do(() => StateManager.I.ShowingPopups.Last().Find<InputField>()!.Begin());
        hand.Type("CONFIRM");
        AnswerAll("CONFIRM", isEnough: () => Level == 1);
        Restart();
    }

    void Start(Action? prepare = null)
    {
        game = new() { Time = clock };
        hand = new(game, (seconds, signals) =>
        {
            clock.Pass(TimeSpan.FromSeconds(seconds));
            game.Step(seconds, signals);
        });
        Program.RegisterAll(game, new() { DataFolder = folder.Path });
        game.Register<ICloud>(Cloud = new(new(host, key)));
        LoginManager.I.Providers[SignInType.Device] = new TypedCode();
        LoginManager.I.Providers[SignInType.Facebook] = new LocalPeople(Path.Combine(Path.GetTempPath(), $"trillium-people-{Environment.ProcessId}"))
        {
            Choose = (_, answer) => answer(Person),
        };
        prepare?.Invoke();
        StateManager.I.Begin("Home", enters: true);
        StateHome.I.Stay.Cancel();
        AutoLogin.Start();
        hand.Wait(3);
    }
}
