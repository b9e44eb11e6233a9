using System.Text.Json.Serialization;
using Trillium.Engine;

namespace Trillium.Tests;

public sealed class StorageTests : IDisposable
{
    const string SpecialCharacters = "tab\t line\n back\\slash \u00e9 \U0001F338 half \ud83c!";

    static readonly Stored<int> level = new("level", 0, StorageScope.Account);
    static readonly Stored<bool> sound = new("sound", true, StorageScope.Device);
    static readonly Stored<Week> week = new("week", new("", 0, default), StorageScope.LocalProgress, StorageTestsJson.Default);

    readonly TemporaryFolder folder = new();
    readonly SafeFile file;
    Game game = null!;

    public StorageTests()
    {
        file = new(folder.GetPath("preferences"));
        Restart();
    }

    public void Dispose() => folder.Dispose();

    internal sealed record Week(string Theme, int Found, DateTime Ends);

    [Fact]
    public void Values_of_all_types_are_restored_after_a_restart()
    {
        var share = new Stored<float>("share", 1, StorageScope.Device);
        var text = new Stored<string>(SpecialCharacters, "", StorageScope.Device);
        var date = new Stored<DateTime>("date", default, StorageScope.Device);
        var now = DateTime.Now;
        (level.Value, sound.Value, share.Value, text.Value, date.Value) = (-12, false, 0.1f, SpecialCharacters, now);
        week.Value = new("tab\t \"Roses\" \\ \U0001F338", 3, now);
        week.Value = week.Value with { Found = week.Value.Found + 1 };
        var deletedValue = new Stored<int>("gone", 7, StorageScope.Device) { Value = 1 };
        deletedValue.Delete();
        game.RaisePaused(true);

        Restart();
        Assert.Equal((-12, false, 0.1f, SpecialCharacters, now), (level.Value, sound.Value, share.Value, text.Value, date.Value));
        Assert.Equal(new("tab\t \"Roses\" \\ \U0001F338", 4, now), week.Value);
        Assert.Equal((false, 7), (deletedValue.Exists, deletedValue.Value));
    }

    [Fact]
    public void Wiping_progress_includes_values_not_accessed_since_the_start()
    {
        (level.Value, sound.Value, week.Value) = (5, false, new("Roses", 3, default));
        Storage.I.Save();
        Restart();
        Storage.I.WipeProgress();
        Storage.I.Save();
        Restart();
        Assert.Equal((false, false, true, false), (level.Exists, week.Exists, sound.Exists, sound.Value));
    }

    [Fact]
    public void Deleted_value_stays_deleted_after_a_restart()
    {
        level.Value = 5;
        Storage.I.Save();
        level.Delete();
        Storage.I.Save();
        Restart();
        Assert.False(level.Exists);
    }

    [Fact]
    public void Account_moved_to_another_device_replaces_all_progress_there()
    {
        var coins = new Stored<int>("coins", 1000, StorageScope.Account);
        (level.Value, sound.Value, week.Value) = (41, false, new("Roses", 3, default));
        var account = Storage.I.AccountValues;
        Assert.Equal(["level"], account.Keys);

        file.Write([]);
        Restart();
        (level.Value, coins.Value, week.Value) = (7, 20, new("Tulips", 1, default));
        Storage.I.LoadAccount(account);
        Storage.I.Save();
        Restart();
        Assert.Equal((41, 1000, false, true), (level.Value, coins.Value, week.Exists, sound.Value));
    }

    /// <summary>Values can be merged before the code that declares them has run.</summary>
    [Fact]
    public void Followed_value_is_known_after_a_restart_and_a_merge()
    {
        new Stored<int>("videos", 0, StorageScope.Account, follows: "day\t1").Value = 3;
        Storage.I.Save();
        Restart();
        Storage.I.LoadAccount(Storage.I.AccountValues, isOtherAccount: false);
        Storage.I.Save();
        Restart();
        Assert.Equal(new StorageRule(StorageScope.Account, "day\t1"), Storage.I.GetRule("videos"));
    }

    [Fact]
    public void Key_cannot_have_two_storage_scopes()
    {
        level.Value = 5;
        Assert.Throws<InvalidOperationException>(() => new Stored<int>("level", 0, StorageScope.Device).Value);
    }

    /// <summary>The older format stores the type of a value, but not its storage scope.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void File_in_the_older_format_is_migrated_and_can_be_wiped(bool isWiped)
    {
        File.WriteAllText(file.Path, "1612888829b2fcc1\ni\tlevel\t25\ni\tsound\t0\n");
        Restart();
        if (isWiped) Storage.I.WipeProgress();
        Storage.I.Save();
        Restart();
        Assert.Equal((isWiped ? 0 : 25, false), (level.Value, sound.Value));
    }

    [Fact]
    public void Invalid_JSON_value_is_backed_up_when_it_is_replaced()
    {
        using var _ = Log.Capture(_ => { });
        new Stored<string>("week", "", StorageScope.LocalProgress).Value = "{damaged";
        Storage.I.Save();
        Restart();
        Assert.Equal("", week.Value.Theme);
        week.Value = new("Roses", 1, default);
        Storage.I.Save();
        Restart();
        Assert.Equal(("Roses", "{damaged"), (week.Value.Theme, new Stored<string>("week~", "", StorageScope.LocalProgress).Value));
    }

    [Fact]
    public void File_damaged_at_any_byte_loses_at_most_the_last_save()
    {
        using var _ = Log.Capture(_ => { });
        for (level.Value = 1; level.Value < 3; level.Value++) Storage.I.Save();
        byte[] bytes = File.ReadAllBytes(file.Path), backup = File.ReadAllBytes(file.BackupPath);

        for (var position = 0; position < bytes.Length; position++)
        {
            foreach (var damaged in new[] { bytes[..position], [.. bytes[..position], (byte)(bytes[position] ^ 1), .. bytes[(position + 1)..]] })
            {
                File.WriteAllBytes(file.Path, damaged);
                File.WriteAllBytes(file.BackupPath, backup);
                Restart();
                Assert.Equal((1, null), (level.Value, Storage.I.LostDataPath));
                level.Value = 3;
                Storage.I.Save();
                Restart();
                Assert.Equal(3, level.Value);
                Assert.Equal(backup, File.ReadAllBytes(file.BackupPath));
            }
        }
    }

    [Fact]
    public void Damaged_file_without_a_backup_is_renamed_and_kept()
    {
        using var _ = Log.Capture(_ => { });
        File.WriteAllText(file.Path, "damaged");
        Restart();
        Assert.Equal(file.Path + ".damaged", Storage.I.LostDataPath);
        for (level.Value = 1; level.Value < 4; level.Value++) Assert.True(Storage.I.Save());
        Assert.Equal("damaged", File.ReadAllText(file.Path + ".damaged"));
    }

    [Fact]
    public void Changes_made_in_one_frame_are_saved_together()
    {
        new Throttle(() => DateTime.UtcNow).RecordNow("present taken");
        Assert.Null(file.Read(content => content));
        level.Value = 100;
        new InputSimulator(game).Wait(0.2f);
        Storage.I.Save();
        Restart();
        Assert.Equal((true, 100), (new Throttle(() => DateTime.UtcNow).Last("present taken") is not null, level.Value));
    }

    [Fact]
    public void Change_made_while_a_nested_game_runs_is_saved_when_the_game_is_paused()
    {
        game.Suspend();
        game.Step(0.1);
        level.Value = 5;
        game.RaisePaused(true);
        Restart();
        Assert.Equal(5, level.Value);
    }

    [Fact]
    public void Callback_posted_while_a_nested_game_runs_is_called_before_the_game_closes()
    {
        game.Suspend();
        game.Step(0.1);
        game.Post(() => level.Value = 5);
        game.Close();
        Restart();
        Assert.Equal(5, level.Value);
    }

    [Fact]
    public void Changes_are_saved_automatically_after_a_short_delay()
    {
        level.Value = 4;
        Storage.I.Save();
        var input = new InputSimulator(game);
        input.Wait(1);
        File.Delete(file.Path);
        level.Value = 5;
        input.Wait(1);
        Assert.True(SpinWait.SpinUntil(() => File.Exists(file.Path), 60_000));
        Restart();
        Assert.Equal(5, level.Value);
    }

    [Fact]
    public void Failed_save_is_retried_until_it_succeeds()
    {
        using var _ = Log.Capture(_ => { });
        var blockingFolder = Directory.CreateDirectory(file.Path + ".new");
        level.Value = 5;
        Assert.False(Storage.I.Save());
        Assert.True(Storage.I.IsFailing);
        blockingFolder.Delete();
        var input = new InputSimulator(game);
        Assert.True(SpinWait.SpinUntil(() =>
        {
            input.Wait(0.5f);
            return !Storage.I.IsFailing;
        }, 60_000));
        Restart();
        Assert.Equal(5, level.Value);
    }

    void Restart()
    {
        game = new();
        game.Register(new Storage(file));
    }
}

[JsonSerializable(typeof(StorageTests.Week))]
sealed partial class StorageTestsJson : JsonSerializerContext;
