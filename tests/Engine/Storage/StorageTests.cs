using System.Text.Json.Serialization;
using Trillium.Engine;

namespace Trillium.Tests;

public sealed class StorageTests : IDisposable
{
    const string Odd = "tab\t line\n back\\slash \u00e9 \U0001F338 half \ud83c!";

    static readonly Stored<int> level = new("level", 0, Fate.Account);
    static readonly Stored<bool> sound = new("sound", true, Fate.Device);
    static readonly Stored<Week> week = new("week", new("", 0, default), Fate.Progress, StorageTestsJson.Default);

    readonly TemporaryFolder folder = new();
    readonly SafeFile file;
    Game game = null!;

    public StorageTests()
    {
        file = new(folder.File("preferences"));
        Start();
    }

    public void Dispose() => folder.Dispose();

    internal sealed record Week(string Theme, int Found, DateTime Ends);

    [Fact]
    public void Values_of_every_kind_outlive_the_run()
    {
        var share = new Stored<float>("share", 1, Fate.Device);
        var odd = new Stored<string>(Odd, "", Fate.Device);
        var date = new Stored<DateTime>("date", default, Fate.Device);
        var now = DateTime.Now;
        (level.Value, sound.Value, share.Value, odd.Value, date.Value) = (-12, false, 0.1f, Odd, now);
        week.Value = new("tab\t \"Roses\" \\ \U0001F338", 3, now);
        week.Value = week.Value with { Found = week.Value.Found + 1 };
        var gone = new Stored<int>("gone", 7, Fate.Device) { Value = 1 };
        gone.Delete();
        game.Pause(true);

        Start();
        Assert.Equal((-12, false, 0.1f, Odd, now), (level.Value, sound.Value, share.Value, odd.Value, date.Value));
        Assert.Equal(new("tab\t \"Roses\" \\ \U0001F338", 4, now), week.Value);
        Assert.Equal((false, 7), (gone.Exists, gone.Value));
    }

    [Fact]
    public void A_wipe_reaches_values_that_this_run_never_touched()
    {
        (level.Value, sound.Value, week.Value) = (5, false, new("Roses", 3, default));
        Storage.I.Save();
        Start();
        Storage.I.WipeProgress();
        Storage.I.Save();
        Start();
        Assert.Equal((false, false, true, false), (level.Exists, week.Exists, sound.Exists, sound.Value));
    }

    [Fact]
    public void What_was_deleted_stays_away()
    {
        level.Value = 5;
        Storage.I.Save();
        level.Delete();
        Storage.I.Save();
        Start();
        Assert.False(level.Exists);
    }

    [Fact]
    public void An_account_goes_along_to_another_device_and_takes_the_place_of_all_progress_there()
    {
        var coins = new Stored<int>("coins", 1000, Fate.Account);
        (level.Value, sound.Value, week.Value) = (41, false, new("Roses", 3, default));
        var account = Storage.I.AccountValues;
        Assert.Equal(["level"], account.Keys);

        file.Write([]);
        Start();
        (level.Value, coins.Value, week.Value) = (7, 20, new("Tulips", 1, default));
        Storage.I.TakeAccount(account);
        Storage.I.Save();
        Start();
        Assert.Equal((41, 1000, false, true), (level.Value, coins.Value, week.Exists, sound.Value));
    }

    [Fact]
    public void One_key_cannot_have_two_fates()
    {
        level.Value = 5;
        Assert.Throws<InvalidOperationException>(() => new Stored<int>("level", 0, Fate.Device).Value);
    }

    /// <summary>Its lines name the type of a value and not its fate.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_older_file_is_taken_over_and_can_be_wiped(bool isWiped)
    {
        File.WriteAllText(file.Path, "1612888829b2fcc1\ni\tlevel\t25\ni\tsound\t0\n");
        Start();
        if (isWiped) Storage.I.WipeProgress();
        Storage.I.Save();
        Start();
        Assert.Equal((isWiped ? 0 : 25, false), (level.Value, sound.Value));
    }

    [Fact]
    public void A_text_that_makes_no_sense_is_kept_beside_the_new_one()
    {
        using var _ = Log.Listen(_ => { });
        new Stored<string>("week", "", Fate.Progress).Value = "{damaged";
        Storage.I.Save();
        Start();
        Assert.Equal("", week.Value.Theme);
        week.Value = new("Roses", 1, default);
        Storage.I.Save();
        Start();
        Assert.Equal(("Roses", "{damaged"), (week.Value.Theme, new Stored<string>("week~", "", Fate.Progress).Value));
    }

    [Fact]
    public void A_file_cut_or_spoilt_at_any_point_costs_the_last_change_at_most()
    {
        using var _ = Log.Listen(_ => { });
        for (level.Value = 1; level.Value < 3; level.Value++) Storage.I.Save();
        byte[] whole = File.ReadAllBytes(file.Path), former = File.ReadAllBytes(file.BackupPath);

        for (var at = 0; at < whole.Length; at++)
        {
            foreach (var damaged in new[] { whole[..at], [.. whole[..at], (byte)(whole[at] ^ 1), .. whole[(at + 1)..]] })
            {
                File.WriteAllBytes(file.Path, damaged);
                File.WriteAllBytes(file.BackupPath, former);
                Start();
                Assert.Equal((1, null), (level.Value, Storage.I.LostPath));
                level.Value = 3;
                Storage.I.Save();
                Start();
                Assert.Equal(3, level.Value);
                Assert.Equal(former, File.ReadAllBytes(file.BackupPath));
            }
        }
    }

    [Fact]
    public void A_damaged_file_without_a_former_version_is_kept_beside_the_new_one()
    {
        using var _ = Log.Listen(_ => { });
        File.WriteAllText(file.Path, "damaged");
        Start();
        Assert.Equal(file.Path + ".damaged", Storage.I.LostPath);
        for (level.Value = 1; level.Value < 4; level.Value++) Assert.True(Storage.I.Save());
        Assert.Equal("damaged", File.ReadAllText(file.Path + ".damaged"));
    }

    [Fact]
    public void What_changes_in_one_step_is_kept_or_lost_together()
    {
        new Throttle(() => DateTime.UtcNow).Mark("present taken");
        Assert.Null(file.Read(content => content));
        level.Value = 100;
        new Hand(game).Wait(0.2f);
        Storage.I.Save();
        Start();
        Assert.Equal((true, 100), (new Throttle(() => DateTime.UtcNow).Last("present taken") is not null, level.Value));
    }

    [Fact]
    public void What_changes_behind_a_guest_is_kept_when_the_game_is_put_aside()
    {
        game.Suspend();
        game.Step(0.1);
        level.Value = 5;
        game.Pause(true);
        Start();
        Assert.Equal(5, level.Value);
    }

    [Fact]
    public void What_a_guest_has_told_still_counts_when_the_window_closes()
    {
        game.Suspend();
        game.Step(0.1);
        game.Post(() => level.Value = 5);
        game.Close();
        Start();
        Assert.Equal(5, level.Value);
    }

    [Fact]
    public void A_change_is_written_a_little_later_without_being_asked()
    {
        level.Value = 4;
        Storage.I.Save();
        var hand = new Hand(game);
        hand.Wait(1);
        File.Delete(file.Path);
        level.Value = 5;
        hand.Wait(1);
        Assert.True(SpinWait.SpinUntil(() => File.Exists(file.Path), 60_000));
        Start();
        Assert.Equal(5, level.Value);
    }

    [Fact]
    public void What_cannot_be_written_is_tried_again_until_it_can()
    {
        using var _ = Log.Listen(_ => { });
        var blocked = Directory.CreateDirectory(file.Path + ".new");
        level.Value = 5;
        Assert.False(Storage.I.Save());
        Assert.True(Storage.I.IsFailing);
        blocked.Delete();
        var hand = new Hand(game);
        Assert.True(SpinWait.SpinUntil(() =>
        {
            hand.Wait(0.5f);
            return !Storage.I.IsFailing;
        }, 60_000));
        Start();
        Assert.Equal(5, level.Value);
    }

    /// <summary>As after the program was ended and started again.</summary>
    void Start()
    {
        game = new();
        game.Register(new Storage(file));
    }
}

[JsonSerializable(typeof(StorageTests.Week))]
sealed partial class StorageTestsJson : JsonSerializerContext;
