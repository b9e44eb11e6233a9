using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>Tests the settings that can require a network connection or an update.</summary>
public sealed class RequiredNetworkAndUpdateTests : IDisposable
{
    readonly FreshGame fresh = new();
    readonly FakeStorePage storePage = new();

    sealed class FakeStorePage : IStorePage
    {
        public int OpenPageCallCount { get; private set; }
        public bool IsAvailable => true;
        public void CheckForUpdate(Action<bool> callback) => Game.Current.Post(() => callback(true));
        public void RequestReview(Action<bool> callback) => Game.Current.Post(() => callback(false));
        public bool HasBrowser { get; set; } = true;
        public bool OpenPage() => ++OpenPageCallCount > 0 && HasBrowser;
    }

    public void Dispose() => fresh.Dispose();

    static string OpenPopupNames => string.Join(' ', StateManager.I.ShowingPopups.Select(popUp => popUp.Name));

    void StartWithSetting(string setting, string value)
    {
        fresh.Game.Register<IRemoteConfiguration>(new Settings { [setting] = value, ["StorePage"] = "https://example.org/game" });
        fresh.Game.Register<IStorePage>(storePage);
        GameData.SetLevel(4);
        fresh.Game.Persistent.Add(new GameManager());
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        fresh.Input.Wait(3);
    }

    void Tap(string buttonText) =>
        fresh.Input.Tap(StateManager.I.ShowingPopups[^1].FindAll<PushButton>().First(each => each.IsActive && each.Text == buttonText));

    [Fact]
    public void Level_is_blocked_offline_if_a_network_is_required()
    {
        StartWithSetting("ForceInternetToPlay", "true");
        Assert.Equal("", OpenPopupNames);
        Gameplay.I.PlayGame("test", 0);
        StateManager.I.LoadState("Game");
        fresh.Network.IsReachable = false;
        fresh.Input.Wait(2.5f);
        Assert.Equal("StateForceInternet", OpenPopupNames);
        fresh.Input.Press(Key.Back);
        Tap("RECONNECT");
        Assert.Equal("There is still no connection", Overlay.I.Find<Toast>()?.Find<Label>()!.Text);
        fresh.Input.Wait(5);
        Assert.Equal("StateForceInternet", OpenPopupNames);
        fresh.Network.IsReachable = true;
        Tap("RECONNECT");
        fresh.Input.Wait(5);
        Assert.Equal("", OpenPopupNames);
    }

    [Fact]
    public void Game_can_be_played_offline_if_no_network_is_required()
    {
        fresh.Network.IsReachable = false;
        StartWithSetting("ForceInternetToPlay", "false");
        fresh.Input.Wait(5);
        Assert.Equal("", OpenPopupNames);
    }

    [Theory]
    [InlineData(0, false, false)]
    [InlineData(1, true, true)]
    [InlineData(2, true, false)]
    [InlineData(3, false, false)]
    public void Update_is_offered_once_or_required(int forceUpdateSetting, bool isOffered, bool canPostpone)
    {
        StartWithSetting("ForceUpdate", $"{forceUpdateSetting}");
        Assert.Equal(isOffered ? "StateForceUpdate" : "", OpenPopupNames);
        if (!isOffered) return;
        Tap("UPDATE");
        Assert.Equal(1, storePage.OpenPageCallCount);
        fresh.Input.Press(Key.Back);
        fresh.Input.Wait(1);
        Assert.Equal("StateForceUpdate", OpenPopupNames);
        Assert.Equal(canPostpone, StateManager.I.ShowingPopups[^1].FindAll<PushButton>().Any(button => button is { IsActive: true, Text: "LATER" }));
        Assert.Empty(Overlay.I.FindAll<Toast>());
        storePage.HasBrowser = false;
        Tap("UPDATE");
        Assert.Contains("https://example.org/game", Overlay.I.Find<Toast>()!.Find<Label>()!.Text);
        if (!canPostpone) return;
        Tap("LATER");
        fresh.Input.Wait(1);
        StateManager.I.LoadState("Game");
        fresh.Input.Wait(1);
        StateManager.I.LoadState("Home");
        fresh.Input.Wait(3);
        Assert.Equal("", OpenPopupNames);
    }
}
