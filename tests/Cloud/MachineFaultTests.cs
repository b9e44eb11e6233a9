using System.Diagnostics;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>Tests how the game's own cloud handles damaged files, locks, a full disk and missing keys.</summary>
public sealed class MachineFaultTests : IDisposable
{
    readonly TemporaryFolder folder = new();

    string DatabasePath => folder.GetPath("cloud.db");

    public void Dispose() => folder.Dispose();

    Device Open() => new(key => new LocalCloud(folder.Path, key, new()));

    [Theory]
    [InlineData(0)]
    [InlineData(8192)]
    public void Damaged_database_is_replaced_by_a_new_one(int offset)
    {
        using (var anna = Open()) anna.SignInAs("Anna");
        using (var file = File.OpenWrite(DatabasePath))
        {
            file.Position = offset;
            file.Write(new byte[file.Length - offset]);
            file.Position = offset;
            file.Write("This is no database"u8);
        }
        using var berta = Open();
        berta.WaitUntil(() => TrySignIn(berta));
        Assert.True(File.Exists($"{DatabasePath}-damaged"));
        using var carla = Open().SignInAs("Carla");
        Assert.Equal(["Carla"], carla.FindIds(new("User")).Select(id => carla.Read($"User/{id}").Fields.GetString("displayName")));
    }

    [Fact]
    public void Other_users_of_the_machine_cannot_read_the_database()
    {
        if (OperatingSystem.IsWindows()) return;
        const UnixFileMode ownerOnly = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using var anna = Open().SignInAs("Anna");
        var files = Directory.GetFiles(folder.Path, "cloud.db*");
        foreach (var file in files) Assert.Equal(ownerOnly, File.GetUnixFileMode(file));
        // Earlier versions created files that every user of the machine can read.
        foreach (var file in files) File.SetUnixFileMode(file, ownerOnly | UnixFileMode.GroupRead | UnixFileMode.OtherRead);
        using var bo = Open().SignInAs("Bo");
        foreach (var file in files) Assert.Equal(ownerOnly, File.GetUnixFileMode(file));
    }

    [Fact]
    public void Game_closes_while_the_database_is_locked()
    {
        var anna = Open().SignInAs("Anna");
        using var lockingStore = new Store(new SqliteDatabase(DatabasePath), TimeProvider.System);
        lockingStore.Begin();
        anna.Cloud.Documents.Merge($"User/{anna.Id}", new() { ["displayName"] = "Berta" }, _ => { });
        var watch = Stopwatch.StartNew();
        anna.Dispose();
        // The database itself would wait for five seconds.
        Assert.InRange(watch.Elapsed.TotalSeconds, 0, 4.5);
        lockingStore.Rollback();
    }

    [Fact]
    public void Write_that_fails_at_commit_is_rejected_and_the_rest_of_its_batch_succeeds()
    {
        var log = new List<string>();
        using var host = new CloudHost(new SqliteDatabase(DatabasePath), log: log.Add);
        using var anna = new Device(key => new LocalCloud(host, key)).SignInAs("Anna");
        MakeWritesFail("Berta");
        List<string?> errors = [];
        foreach (var (field, value) in new (string, object)[] { ("level", 7), ("displayName", "Berta"), ("country", "NO") })
            anna.Cloud.Documents.Merge($"User/{anna.Id}", new() { [field] = value }, answer => errors.Add(answer.Error));
        anna.WaitUntil(() => errors.Count == 3);
        Assert.Equal([true, false, true], errors.Select(error => error is null));
        var user = anna.Read($"User/{anna.Id}").Fields;
        Assert.Equal((7, "Anna", "NO"), (user.GetLong("level"), user.GetString("displayName"), user.GetString("country")));
        // Further writes of this name fail, too, but the log contains the error only once.
        for (var i = 0; i < 3; i++) Assert.Throws<RequestRejectedException>(() => anna.Merge($"User/{anna.Id}", new() { ["displayName"] = "Berta" }));
        Assert.Single(log);
    }

    [Fact]
    public void Player_stays_signed_in_if_changing_to_another_account_fails_at_commit()
    {
        using var host = new CloudHost(new SqliteDatabase(DatabasePath));
        using var anna = new Device(key => new LocalCloud(host, key)).SignInAs("Anna");
        using var berta = new Device(key => new LocalCloud(host, key)).SignInAs("Berta");
        var code = berta.Call("createDeviceCode").GetString("code");
        MakeWritesFail(berta.Id);
        Assert.Throws<RequestRejectedException>(() => anna.Await<CloudUser>(callback => anna.Cloud.Accounts.SignIn(code, callback)));
        anna.Merge($"User/{anna.Id}", new() { ["level"] = 7 });
    }

    [Fact]
    public void Database_leaves_room_on_the_disk_and_can_be_written_again_when_documents_have_expired()
    {
        var clock = new ManualClock();
        using (var store = new Store(new SqliteDatabase(DatabasePath), clock))
        {
            store.Begin();
            var expiry = Timestamp.From(clock.UtcNow + TimeSpan.FromDays(1));
            for (var i = 0; i < 200; i++)
                store.Write(new(Collections.Mail, $"{i}"), new() { ["message"] = new string('x', 2000), ["ttl"] = expiry });
            store.Commit();
        }
        // All of the disk is reserved, so the file cannot grow.
        using var host = new CloudHost(new SqliteDatabase(DatabasePath, reservedBytes: long.MaxValue), time: clock);
        bool CanWrite()
        {
            clock.Advance(TimeSpan.FromHours(2));
            var check = host.CheckWritable();
            host.Work();
            return check.Result;
        }
        host.Work();
        Assert.False(CanWrite());
        clock.Advance(TimeSpan.FromDays(1));
        Assert.Contains(true, Enumerable.Range(0, 20).Select(_ => CanWrite()));
    }

    [Fact]
    public async Task Write_check_that_begins_during_a_failing_one_gets_a_new_result()
    {
        var clock = new ManualClock();
        CloudHost host = null!;
        Task<bool>? nextCheck = null;
        void OnError(string error)
        {
            ExecuteSql("drop trigger full");
            clock.Advance(TimeSpan.FromSeconds(1));
            nextCheck = host.CheckWritable();
        }
        using (host = new(new SqliteDatabase(DatabasePath), time: clock, log: OnError))
        {
            host.Work();
            ExecuteSql("create trigger full before insert on documents begin select raise(abort, 'full'); end");
            var check = host.CheckWritable();
            host.Work();
            host.Work();
            Assert.Equal((false, true), (await check, await nextCheck!));
        }
    }

    /// <summary>Simulates a full disk: writing "Berta" fails, but only at the commit.</summary>
    /// <param name="text">Text in the path or the fields of the documents that cannot be written.</param>
    void MakeWritesFail(string text) => ExecuteSql($"""
        create table room (path text references documents deferrable initially deferred);
        create trigger fill after update on documents when new.path || new.data like '%{text}%' begin insert into room values ('none'); end
        """);

    void ExecuteSql(string sql)
    {
        using var connection = new SqliteDatabase(DatabasePath).Open();
        using var command = connection.CreateCommand();
        command.CommandText = sql;
        command.ExecuteNonQuery();
    }

    [Fact]
    public void Cloud_is_unreachable_without_a_key()
    {
        var key = new DeviceKey();
        Assert.NotEmpty(key.PublicKey);
        // A disposed key cannot sign.
        key.Dispose();
        using var device = new Device(key => new LocalCloud(folder.Path, key, new()), key);
        bool? isConnected = null;
        device.Cloud.Connect(answer => isConnected = answer);
        device.WaitUntil(() => isConnected is not null);
        Assert.False(isConnected);
        Assert.False(TrySignIn(device));
    }

    static bool TrySignIn(Device device)
    {
        Answer<CloudUser>? answer = null;
        device.Cloud.Accounts.SignInAnonymously(result => answer = result);
        device.WaitUntil(() => answer is not null);
        return answer!.Value.Succeeded;
    }
}
