using Trillium.App;
using Trillium.Engine;
using Trillium.Identity;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.SocialScreens;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>Opens the settings in the whole game. This class simulates the services of the device.</summary>
public sealed class SettingsTests : IDisposable, IStorePage, IHaptics, IClipboard, IBrowser
{
    readonly FreshGame fresh = new();

    public bool IsAvailable => true;

    public string Text { get; set; } = "";

    public void Dispose() => fresh.Dispose();

    void IStorePage.CheckForUpdate(Action<bool> callback) { }
    void IStorePage.RequestReview(Action<bool> callback) { }
    bool IStorePage.OpenPage() => true;
    void IHaptics.Play(int strength) { }
    bool IBrowser.Open(string address) => false;

    /// <summary>Opens the settings. Returns which of the entries Vibration, Help and Rate they contain.</summary>
    string OpenSettings()
    {
        var settings = StateManager.I.LoadPopup(StateSetting.Id)!;
        fresh.Input.Wait(1);
        return string.Join(' ', settings.FindAll<Label>().Select(label => label.Text).Where(text => text is "Vibration" or "Rate" or "Help"));
    }

    [Fact]
    public void Settings_that_the_device_does_not_support_are_hidden()
    {
        Assert.Equal("Help", OpenSettings());
        StateManager.I.ExitPopUp();
        fresh.Input.Wait(1);
        fresh.Game.Register<IStorePage>(this);
        fresh.Game.Register<IHaptics>(this);
        Assert.Equal("Vibration Help Rate", OpenSettings());
    }

    [Theory]
    [InlineData("Ranking", StateSocial.Id)]
    [InlineData("Awards", StateAchievements.Id)]
    public void Settings_open_the_rankings_and_awards(string buttonText, string expectedPopUp)
    {
        OpenSettings();
        fresh.Input.Tap(StateManager.I.ShowingPopups[0].FindAll<Label>().Single(label => label.Text == buttonText));
        fresh.Input.Wait(1);
        Assert.Equal(expectedPopUp, StateManager.I.ShowingPopups[^1].Name);
    }

    [Fact]
    public void Address_of_the_community_is_shown_if_there_is_no_browser()
    {
        fresh.Game.Register<IBrowser>(this);
        fresh.Game.Register<IRemoteConfiguration>(new Settings { ["CommunityPage"] = "https://example.org/forum" });
        OpenSettings();
        fresh.Input.Tap(StateManager.I.ShowingPopups[0].FindAll<Label>().Single(label => label.Text == "Community"));
        Assert.Contains("https://example.org/forum", Overlay.I.Find<Toast>()!.Find<Label>()!.Text);
    }

    /// <summary>A short movement on a touchpad turns the wheel by many steps.</summary>
    [Fact]
    public void Mouse_wheel_does_not_silence_sounds_that_are_switched_on()
    {
        OpenSettings();
        var soundLabel = StateManager.I.ShowingPopups[0].FindAll<Label>().Single(label => label.Text == "Sound");
        for (var i = 0; i < 12; i++) fresh.Input.Scroll(soundLabel.CanvasArea.Center, -0.3f);
        Assert.Equal(("10%", true, 0.1f), (soundLabel.Text, GameData.GetIsSound(), Sounds.I.Mixer.Effects.Volume));
    }

    [Fact]
    public void Tap_copies_the_ids_of_the_player()
    {
        fresh.Game.Register<IClipboard>(this);
        OpenSettings();
        var idStrip = StateManager.I.ShowingPopups[0].Find<PlayerIdStrip>()!;
        fresh.Input.Tap(idStrip);
        Assert.Equal($"User ID: {fresh.Game.Get<DataFolder>().DeviceId}, Auth ID: not found", Text);
        Assert.Contains(idStrip.FindAll<Label>(), label => label.Text == "COPIED!");
        fresh.Input.Wait(2);
        Assert.Contains(idStrip.FindAll<Label>(), label => label.Text == "Tap to copy");
    }
}
