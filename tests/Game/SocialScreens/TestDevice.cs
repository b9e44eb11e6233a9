using Trillium.App;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;
using Trillium.Sync;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>A simulated device whose game starts at once. Its files can be copied and damaged.</summary>
sealed class TestDevice : SimulatedDevice
{
    /// <summary>Whether the cloud is unreachable after the next start.</summary>
    bool startsOffline;

    public TestDevice(CloudHost host, int level) : this(host, level, new()) => Start();

    TestDevice(CloudHost host, int level, DeviceKey key)
        : base(new(1), new(new()), host, settings: null, new(Path.Combine(Path.GetTempPath(), $"trillium-people-{Environment.ProcessId}")), level) =>
        DeviceKey = key;

    public int Level => Do(GameData.GetCurrentLevel);

    /// <summary>Creates a code that opens this account on another device.</summary>
    public string CreateCode()
    {
        var code = "";
        Do(() =>
        {
            Game.Scope.Run(CloudSave.I.Share(_ => CloudFunctionManager.I.Call(
                CloudFunction.CreateDeviceCode, [], answer => code = answer.Value!.GetString("code"))));
        }, seconds: 1.2f);
        return code;
    }

    /// <summary>Minimizes the window for the given time.</summary>
    public void Minimize(TimeSpan time)
    {
        Game.RaisePaused(true);
        Clock.Advance(time);
        Game.RaisePaused(false);
        Input.Wait(0.1f);
    }

    /// <summary>Saves, and restarts the game without closing it properly.</summary>
    /// <param name="changeFiles">Called while the game is closed.</param>
    /// <param name="isOffline">Whether the cloud is unreachable after the restart.</param>
    public void Restart(Action? changeFiles = null, bool isOffline = false)
    {
        if (IsOpen) Do(() => Storage.I.Close());
        changeFiles?.Invoke();
        startsOffline = isOffline;
        Start();
    }

    /// <summary>Restarts the game with another cloud, as if it was started with another server address.</summary>
    public override void MoveTo(CloudHost? newHost) => Restart(() => Host = newHost!);

    /// <summary>Returns another computer, to which the player's folder was copied.</summary>
    /// <param name="isLegacy">Whether an earlier version had written the folder. It stored one ID for all computers.</param>
    public TestDevice CopyToOtherComputer(bool isLegacy = false)
    {
        var deviceId = new Stored<string>($"cloudDevice {Computer.Id}", "", StorageScope.Device);
        var copy = new TestDevice(Host, Level, DeviceKey);
        Do(() =>
        {
            var id = deviceId.Value;
            if (isLegacy) Storage.I.SetText("cloudDevice", id);
            deviceId.Delete();
            Storage.I.Save();
            File.Copy(PreferencesPath, copy.PreferencesPath);
            if (!isLegacy) deviceId.Value = id;
        });
        if (isLegacy) Restart();
        copy.Start();
        return copy;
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
        foreach (var file in Directory.GetFiles(Path.GetDirectoryName(PreferencesPath)!, "preferences*")) File.WriteAllText(file, "damaged");
    }, isOffline);

    /// <summary>Presses a button of the uppermost popup.</summary>
    public void Press(string text, float seconds) =>
        Do(() => StateManager.I.ShowingPopups.Last().FindAll<PushButton>().First(button => button.Text == text).Click(), seconds);

    protected override void ShowFirstScreen()
    {
        (Cloud.IsOffline, startsOffline) = (startsOffline, false);
        base.ShowFirstScreen();
    }
}
