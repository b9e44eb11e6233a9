using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>Uses the developer panel in the whole game, which runs without a window.</summary>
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
        fresh.Input.Wait(2);
    }

    public void Dispose() => fresh.Dispose();

    void Press(string rowName, string buttonName, string? text = null)
    {
        var row = panel.FindAll<CommandRow>().First(row => row.Name == rowName);
        if (text is not null) row.Find<InputField>()!.Text = text;
        row.FindAll<PushButton>().First(button => button.Name == buttonName).Click();
        fresh.Input.Wait(0.2f);
    }

    string GetOutput(string rowName) => panel.FindAll<CommandRow>().First(row => row.Name == rowName).FindAll<Label>().ElementAt(1).Text;

    [Fact]
    public void Every_command_runs_on_the_home_screen_without_errors()
    {
        List<string> errors = [];
        using var logSubscription = Log.Capture(errors.Add, LogLevel.Error);
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        foreach (var button in panel.FindAll<PushButton>().ToArray())
        {
            button.Click();
            fresh.Input.Wait(0.3f);
        }
        Assert.Empty(errors);
    }

    [Fact]
    public void Chosen_level_is_loaded_at_once()
    {
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        Gameplay.I.PlayGame("play_home", 0);
        Press("Any level", "GO", "no number");
        Assert.Equal(21, Gameplay.I.Level);
        Assert.True(fresh.Input.WaitUntil(() => GameController.I.Level is { IsBusy: false }));
        var previousLevel = GameController.I.Level;
        Press("Any level", "GO", "31");
        Assert.True(fresh.Input.WaitUntil(() => GameController.I.Level is { IsBusy: false } level && level != previousLevel));
        Assert.Equal(31, Gameplay.I.Level);
    }

    [Fact]
    public void Any_stored_value_can_be_read_and_written()
    {
        Press("Stored value", "SET", "level=41");
        Assert.Equal((41, "41"), (GameData.GetCurrentLevel(), GetOutput("Stored value")));
        Press("Stored value", "SET", "nothing like this");
        Assert.Equal("NO DATA!!!", GetOutput("Stored value"));
    }

    [Fact]
    public void Preset_restores_the_saved_progress()
    {
        Press("Presets", "KEEP", "before the pond");
        GameData.SetLevel(300);
        Press("Presets", "GO BACK");
        Assert.Equal(("before the pond", 20), (GetOutput("Presets"), GameData.GetCurrentLevel()));
    }

    [Fact]
    public void Preset_with_a_null_value_is_rejected()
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
    public void Preset_names_cannot_lead_out_of_their_folder(string name)
    {
        // Wait until nothing is being written: files have a temporary name meanwhile, which would look like a change.
        Storage.I.WaitForWrite();
        var filesBefore = GetFiles();
        Press("Presets", "KEEP", name);
        Press("Presets", "DELETE", name);
        Storage.I.WaitForWrite();
        Assert.Null(SavePresets.GetPresetPath(name));
        Assert.Equal(filesBefore, GetFiles());

        // Ignores the analytics files, which another thread may create at any time.
        string[] GetFiles() =>
            [.. Directory.GetFiles(fresh.Game.Get<DataFolder>().Path, "*", SearchOption.AllDirectories).Where(file => !file.EndsWith(".jsonl"))];
    }
}
