using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>Runs the whole game with its developer panel.</summary>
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

    void Press(string line, string command, string? input = null)
    {
        var row = panel.FindAll<CommandRow>().First(row => row.Name == line);
        if (input is not null) row.Find<InputField>()!.Text = input;
        row.FindAll<PushButton>().First(button => button.Name == command).Click();
        fresh.Input.Wait(0.2f);
    }

    string GetOutput(string line) => panel.FindAll<CommandRow>().First(row => row.Name == line).FindAll<Label>().ElementAt(1).Text;

    /// <summary>No command may break the game under test.</summary>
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
        var previous = GameController.I.Level;
        Press("Any level", "GO", "31");
        Assert.True(fresh.Input.WaitUntil(() => GameController.I.Level is { IsBusy: false } level && level != previous));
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
        // Files have a temporary name while they are written.
        Storage.I.WaitForWrite();
        var before = Files();
        Press("Presets", "KEEP", name);
        Press("Presets", "DELETE", name);
        Storage.I.WaitForWrite();
        Assert.Null(SavePresets.GetPresetPath(name));
        Assert.Equal(before, Files());

        // Ignores the analytics files, which another thread may create at any time.
        string[] Files() =>
            [.. Directory.GetFiles(fresh.Game.Get<DataFolder>().Path, "*", SearchOption.AllDirectories).Where(file => !file.EndsWith(".jsonl"))];
    }
}
