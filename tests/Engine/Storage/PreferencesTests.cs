using Trillium.Engine;

namespace Trillium.Tests;

public sealed class PreferencesTests : IDisposable
{
    readonly Game game = new();
    readonly TemporaryFolder folder = new();
    readonly SafeFile file;

    public PreferencesTests() => file = new(folder.File("preferences"));

    public void Dispose() => folder.Dispose();

    [Fact]
    public void Values_of_every_kind_outlive_the_run()
    {
        var odd = "tab\t line\n back\\slash \u00e9 \U0001F338 half \ud83c!";
        var first = new Preferences(file);
        first.Set("level", -12);
        first.Set("share", 0.1f);
        first.Set(odd, odd);
        first.Set("gone", 1);
        first.Delete("gone");
        game.Pause(true);

        var second = new Preferences(file);
        Assert.Equal((-12, 0.1f, odd), (second.Get("level", 0), second.Get("share", 0f), second.Get(odd, "")));
        Assert.False(second.Has("gone"));
        Assert.Equal("none", second.Get("level", "none"));
    }

    [Fact]
    public void A_file_cut_or_spoilt_at_any_point_costs_the_last_change_at_most()
    {
        using var _ = Log.Listen(_ => { });
        var preferences = new Preferences(file);
        preferences.Set("level", 1);
        preferences.Save();
        preferences.Set("level", 2);
        preferences.Save();
        byte[] whole = File.ReadAllBytes(file.Path), former = File.ReadAllBytes(file.BackupPath);

        for (var at = 0; at < whole.Length; at++)
        {
            foreach (var damaged in new[] { whole[..at], [.. whole[..at], (byte)(whole[at] ^ 1), .. whole[(at + 1)..]] })
            {
                File.WriteAllBytes(file.Path, damaged);
                File.WriteAllBytes(file.BackupPath, former);
                var read = new Preferences(file);
                Assert.Equal(1, read.Get("level", 0));
                read.Set("level", 3);
                read.Save();
                Assert.Equal(3, new Preferences(file).Get("level", 0));
                Assert.Equal(former, File.ReadAllBytes(file.BackupPath));
            }
        }
    }

    [Fact]
    public void What_changes_in_one_step_is_kept_or_lost_together()
    {
        var preferences = game.Register(new Preferences(file));
        new Throttle(() => DateTime.Now).Mark("present taken");
        Assert.Null(file.Read(content => content));
        preferences.Set("coins", 100);
        new Hand(game).Wait(0.2f);
        preferences.Save();
        var read = new Preferences(file);
        Assert.Equal((true, 100), (read.Has("present taken"), read.Get("coins", 0)));
    }

    [Fact]
    public void What_changes_behind_a_guest_is_kept_when_the_window_closes()
    {
        var preferences = game.Register(new Preferences(file));
        game.Suspend();
        game.Step(0.1);
        preferences.Set("level", 5);
        game.Pause(true);
        Assert.Equal(5, new Preferences(file).Get("level", 0));
    }

    [Fact]
    public void A_change_is_written_a_little_later_without_being_asked()
    {
        new Preferences(file).Set("level", 5);
        var hand = new Hand(game);
        hand.Wait(1);
        Assert.True(SpinWait.SpinUntil(() => File.Exists(file.Path), 5000));
        Assert.Equal(5, new Preferences(file).Get("level", 0));
    }
}
