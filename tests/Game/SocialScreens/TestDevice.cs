using Trillium.App;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Social;
using Trillium.SocialScreens;
using Trillium.Sync;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>A device with the whole game. Several devices can share one cloud.</summary>
sealed class TestDevice : IDisposable
{
    readonly FreshGame fresh = new();
    CloudHost host;
    readonly DeviceKey key;
    InputSimulator input = null!;

    public TestDevice(CloudHost host, int level) : this(host, new DeviceKey()) => Start(() => GameData.SetLevel(level));

    TestDevice(CloudHost host, DeviceKey key) => (this.host, this.key) = (host, key);

    public FailingCloud Cloud { get; private set; } = null!;
    public ManualClock Clock => fresh.Clock;

    /// <summary>Name of the person who signs in with the simulated identity provider.</summary>
    public string Person { get; set; } = "Ada";

    public string Account => Do(() => SocialAccountData.UserID);
    public int Level => Do(GameData.GetCurrentLevel);

    string PreferencesPath => fresh.Game.Get<DataFolder>().GetPath("preferences");

    public void Dispose() => fresh.Dispose();

    /// <summary>Executes the action in the next frame, and runs the game for this many seconds.</summary>
    public void Do(Action action, float seconds = 0.1f)
    {
        fresh.Game.Post(action);
        input.Wait(seconds);
    }

    /// <summary>Returns a value that is read in the next frame of the game.</summary>
    public T Do<T>(Func<T> getValue)
    {
        T value = default!;
        Do(() => { value = getValue(); });
        return value;
    }

    /// <summary>Creates a code that opens this account on another device.</summary>
    public string CreateCode()
    {
        var code = "";
        Do(() =>
        {
            fresh.Game.Scope.Run(CloudSave.I.Share(_ => CloudFunctionManager.I.Call(
            CloudFunction.CreateDeviceCode, [], answer => code = answer.Value!.GetString("code"))));
        }, seconds: 1.2f);
        return code;
    }

    /// <summary>Minimizes the window for the given time.</summary>
    public void Minimize(TimeSpan time)
    {
        fresh.Game.RaisePaused(true);
        fresh.Clock.Advance(time);
        fresh.Game.RaisePaused(false);
        input.Wait(0.1f);
    }

    /// <summary>Saves, and restarts the game without closing it properly.</summary>
    /// <param name="changeFiles">Called while the game is closed.</param>
    /// <param name="isOffline">Whether the cloud is unreachable after the restart.</param>
    public void Restart(Action? changeFiles = null, bool isOffline = false)
    {
        Do(() => Storage.I.Close());
        changeFiles?.Invoke();
        fresh.Restart();
        Start(() => Cloud.IsOffline = isOffline);
    }

    /// <summary>Returns another computer, to which the player's folder was copied.</summary>
    /// <param name="isLegacy">Whether an earlier version had written the folder. It stored one ID for all computers.</param>
    public TestDevice CopyToOtherComputer(bool isLegacy = false)
    {
        var deviceId = new Stored<string>($"cloudDevice {Computer.Id}", "", StorageScope.Device);
        byte[] saved = [];
        Do(() =>
        {
            var id = deviceId.Value;
            if (isLegacy) Storage.I.SetText("cloudDevice", id);
            deviceId.Delete();
            Storage.I.Save();
            saved = File.ReadAllBytes(PreferencesPath);
            if (!isLegacy) deviceId.Value = id;
        });
        if (isLegacy) Restart();
        var copy = new TestDevice(host, key);
        new SafeFile(copy.PreferencesPath).Write(saved);
        copy.fresh.Restart();
        copy.Start(() => { });
        return copy;
    }

    /// <summary>Restarts the game with another cloud, as if it was started with another server address.</summary>
    public void MoveTo(CloudHost otherHost)
    {
        Do(() => Storage.I.Close());
        host = otherHost;
        fresh.Restart();
        Start(() => { });
    }

    /// <summary>Copies the current values. The returned action restores them. Call it while the game is closed.</summary>
    public Action BackUp()
    {
        Do(() => Storage.I.Save());
        var saved = File.ReadAllBytes(PreferencesPath);
        return () => File.WriteAllBytes(PreferencesPath, saved);
    }

    /// <summary>Executes the action, whose first request reaches the cloud but gets no answer. Restarts the game with the values that were saved at
    /// that moment.</summary>
    public void KillWhileAnswerIsLost(Action action)
    {
        byte[] saved = [];
        (Cloud.RequestsBeforeFailure, Cloud.LosesAnswer) = (0, true);
        Cloud.OnFailure = () =>
        {
            Storage.I.WaitForWrite();
            saved = File.ReadAllBytes(PreferencesPath);
        };
        Do(action, seconds: 1);
        Restart(() => File.WriteAllBytes(PreferencesPath, saved));
    }

    /// <summary>Restarts the game with damaged files, including the backup.</summary>
    public void RestartWithDamagedFiles(bool isOffline) => Restart(() =>
    {
        foreach (var file in Directory.GetFiles(fresh.Game.Get<DataFolder>().Path, "preferences*")) File.WriteAllText(file, "damaged");
    }, isOffline);

    /// <summary>Closes the game properly.</summary>
    /// <param name="timeout">In seconds. On a busy machine, answers can take long.</param>
    public void Close(double timeout = 60) => Program.ShutDown(fresh.Game, timeout);

    /// <summary>Shows the home screen for some seconds, and synchronizes the player's progress.</summary>
    public void VisitHome() => Do(() =>
    {
        StateHome.I.Pages.ShowHome();
        fresh.Game.Scope.Run(CloudSave.I.Sync());
    }, seconds: 3);

    /// <summary>Presses a button of the uppermost popup.</summary>
    public void Press(string text, float seconds) =>
        Do(() => StateManager.I.ShowingPopups.Last().FindAll<PushButton>().First(button => button.Text == text).Click(), seconds);

    /// <summary>Confirms each popup that opens, for some seconds or until the condition is met. Types the code into popups that ask for
    /// one.</summary>
    public void ConfirmPopups(string code, Func<bool>? isDone = null)
    {
        for (var i = 0; i < 60 && isDone?.Invoke() != true; i++)
        {
            Do(() =>
            {
                if (StateManager.I.IsInputBlocked || StateManager.I.ShowingPopups.LastOrDefault() is not { IsClosing: false } popUp) return;
                if (popUp.FindAll<InputField>().FirstOrDefault() is { } field) field.Text = code;
                SimulatedDevice.Confirm(popUp);
            }, seconds: 0.2f);
        }
    }

    /// <summary>Deletes the current account with its progress, and restarts the game.</summary>
    public void DeleteAccount()
    {
        Do(() => { SocialPopUpManager.ShowPopUp(new SocialPopUpDeleteAccount()); }, seconds: 1);
        Do(() => StateManager.I.ShowingPopups.Last().Find<InputField>()!.BeginEdit());
        input.Type("CONFIRM");
        ConfirmPopups("CONFIRM", isDone: () => Level == 1);
        Restart();
    }

    void Start(Action prepare)
    {
        var game = fresh.Game;
        input = new(game, (seconds, frameInput) =>
        {
            fresh.Clock.Advance(TimeSpan.FromSeconds(seconds));
            game.Step(seconds, frameInput);
        });
        game.Register<ICloud>(Cloud = new(new(host, key)));
        LoginManager.I.Providers[SignInType.Device] = new DeviceCodeProvider();
        LoginManager.I.Providers[SignInType.Facebook] =
            new TestIdentityProvider(Path.Combine(Path.GetTempPath(), $"trillium-people-{Environment.ProcessId}"))
            {
                Choose = (_, answer) => answer(Person),
            };
        prepare();
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        StateHome.I.VisitScope.Cancel();
        // The game may have connected to the cloud that this one replaces.
        Do(() => Cloud.Connect(_ => { }));
        AutoLogin.Start();
        input.Wait(3);
    }
}
