using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>The whole game as testers start it.</summary>
public sealed class DeveloperPanelTests : IDisposable
{
    readonly FreshGame fresh = new(isDeveloper: true);
    readonly DeveloperPanel panel;

    public DeveloperPanelTests()
    {
        FirebaseRemoteConfigMgr.Fetch();
        GameData.SetLevel(20);
        panel = DeveloperPanel.I!;
        panel.Toggle();
        fresh.Hand.Wait(2);
    }

    public void Dispose() => fresh.Dispose();

    void Press(string line, string command, string? written = null)
    {
        var row = panel.FindAll<CommandRow>().First(row => row.Name == line);
        if (written is not null) row.Find<InputField>()!.Text = written;
        row.FindAll<PushButton>().First(button => button.Name == command).Click();
        fresh.Hand.Wait(0.2f);
    }

    string Told(string line) => panel.FindAll<CommandRow>().First(row => row.Name == line).FindAll<Label>().ElementAt(1).Text;

    /// <summary>Nothing that a line shows or does may break the game that is tested.</summary>
    [Fact]
    public void Every_command_of_every_line_can_be_pressed_at_home()
    {
        List<string> faults = [];
        using var listening = Log.Listen(faults.Add, LogLevel.Error);
        StateManager.I.Begin("Home", enters: true);
        foreach (var button in panel.FindAll<PushButton>().ToArray())
        {
            button.Click();
            fresh.Hand.Wait(0.3f);
        }
        Assert.Empty(faults);
    }

    [Fact]
    public void Another_level_is_laid_out_at_once()
    {
        StateManager.I.Begin("Game", enters: true);
        Gameplay.I.PlayGame("play_home", 0);
        Press("Any level", "GO", "no number");
        Assert.Equal(21, Gameplay.I.Level);
        Assert.True(fresh.Hand.WaitUntil(() => GameController.I.Level is { IsBusy: false }));
        var former = GameController.I.Level;
        Press("Any level", "GO", "31");
        Assert.True(fresh.Hand.WaitUntil(() => GameController.I.Level is { IsBusy: false } level && level != former));
        Assert.Equal(31, Gameplay.I.Level);
    }

    [Fact]
    public void Any_stored_value_can_be_read_and_written()
    {
        Press("Stored value", "SET", "level=41");
        Assert.Equal((41, "41"), (GameData.GetCurrentLevel(), Told("Stored value")));
        Press("Stored value", "SET", "nothing like this");
        Assert.Equal("NO DATA!!!", Told("Stored value"));
    }

    [Fact]
    public void A_preset_brings_the_progress_back()
    {
        Press("Presets", "KEEP", "before the pond");
        GameData.SetLevel(300);
        Press("Presets", "GO BACK");
        Assert.Equal(("before the pond", 20), (Told("Presets"), GameData.GetCurrentLevel()));
    }

    [Fact]
    public void A_preset_with_a_value_that_is_none_is_refused()
    {
        Press("Presets", "KEEP", "broken");
        File.WriteAllText(SavePresets.GetPresetPath("broken")!, """{"level":"3","coins":null}""");
        Press("Presets", "GO BACK");
        Assert.Equal(20, GameData.GetCurrentLevel());
    }

    [Theory]
    [InlineData("")]
    [InlineData("../device")]
    [InlineData("a/b")]
    [InlineData("..")]
    [InlineData("C:\\x")]
    public void A_preset_never_leads_out_of_its_folder(string name)
    {
        // What is being written has another name.
        Storage.I.Finish();
        var before = Files();
        Press("Presets", "KEEP", name);
        Press("Presets", "DELETE", name);
        Storage.I.Finish();
        Assert.Null(SavePresets.GetPresetPath(name));
        Assert.Equal(before, Files());

        // Another thread begins the notes of events whenever it finds time.
        string[] Files() =>
            [.. Directory.GetFiles(fresh.Game.Get<DataFolder>().Path, "*", SearchOption.AllDirectories).Where(file => !file.EndsWith(".jsonl"))];
    }
}
