using System.Diagnostics;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>What the game does when the machine lets its cloud down.</summary>
public sealed class MachineFaultTests : IDisposable
{
    readonly TemporaryFolder folder = new();

    string Database => folder.File("cloud.db");

    public void Dispose() => folder.Dispose();

    Device Open() => new(key => new LocalCloud(folder.Path, key, new()));

    [Theory]
    [InlineData(0)]
    [InlineData(8192)]
    public void A_damaged_file_is_put_aside_and_players_meet_in_a_new_one(int from)
    {
        using (var anna = Open()) anna.Named("Anna");
        using (var file = File.OpenWrite(Database))
        {
            file.Position = from;
            file.Write(new byte[file.Length - from]);
            file.Position = from;
            file.Write("This is no database"u8);
        }
        using var berta = Open();
        berta.Until(() => Enters(berta));
        Assert.True(File.Exists($"{Database}-damaged"));
        using var carla = Open().Named("Carla");
        Assert.Equal(["Carla"], carla.Find(new("User")).Select(id => carla.Read($"User/{id}").Fields.Text("displayName")));
    }

    [Fact]
    public void No_other_user_of_the_machine_reads_what_players_have_written()
    {
        if (OperatingSystem.IsWindows()) return;
        const UnixFileMode owner = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using var anna = Open().Named("Anna");
        var files = Directory.GetFiles(folder.Path, "cloud.db*");
        foreach (var file in files) Assert.Equal(owner, File.GetUnixFileMode(file));
        // As an earlier version has left them.
        foreach (var file in files) File.SetUnixFileMode(file, owner | UnixFileMode.GroupRead | UnixFileMode.OtherRead);
        using var bo = Open().Named("Bo");
        foreach (var file in files) Assert.Equal(owner, File.GetUnixFileMode(file));
    }

    [Fact]
    public void The_game_closes_while_another_holds_the_database()
    {
        var anna = Open().Named("Anna");
        using var other = new Store(new SqliteDatabase(Database), TimeProvider.System);
        other.Begin();
        anna.Cloud.Documents.Merge($"User/{anna.Id}", new() { ["displayName"] = "Berta" }, _ => { });
        var watch = Stopwatch.StartNew();
        anna.Dispose();
        Assert.InRange(watch.Elapsed.TotalSeconds, 0, 2);
        other.Undo();
    }

    [Fact]
    public void What_the_disk_does_not_take_is_refused_and_what_came_together_with_it_is_done()
    {
        using var host = new CloudHost(new SqliteDatabase(Database));
        using var anna = new Device(key => new LocalCloud(host, key)).Named("Anna");
        using (var connection = new SqliteDatabase(Database).Open())
        using (var command = connection.CreateCommand())
        {
            // As on a full disk, this is not noticed before the commit.
            command.CommandText = """
                create table room (path text references documents deferrable initially deferred);
                create trigger fill after update on documents when new.data like '%Berta%' begin insert into room values ('none'); end
                """;
            command.ExecuteNonQuery();
        }
        List<string?> errors = [];
        foreach (var (field, value) in new (string, object)[] { ("level", 7), ("displayName", "Berta"), ("country", "NO") })
            anna.Cloud.Documents.Merge($"User/{anna.Id}", new() { [field] = value }, answer => errors.Add(answer.Error));
        anna.Until(() => errors.Count == 3);
        Assert.Equal([true, false, true], errors.Select(error => error is null));
        var user = anna.Read($"User/{anna.Id}").Fields;
        Assert.Equal((7, "Anna", "NO"), (user.Whole("level"), user.Text("displayName"), user.Text("country")));
    }

    [Fact]
    public void Without_a_key_the_cloud_cannot_be_reached()
    {
        var key = new DeviceKey();
        Assert.NotEmpty(key.Public);
        // It cannot sign any more.
        key.Dispose();
        using var device = new Device(key => new LocalCloud(folder.Path, key, new()), key);
        bool? isConnected = null;
        device.Cloud.Connect(answer => isConnected = answer);
        device.Until(() => isConnected is not null);
        Assert.False(isConnected);
        Assert.False(Enters(device));
    }

    static bool Enters(Device device)
    {
        Answer<CloudUser>? answer = null;
        device.Cloud.Accounts.SignInAnonymously(result => answer = result);
        device.Until(() => answer is not null);
        return answer!.Value.Succeeded;
    }
}
