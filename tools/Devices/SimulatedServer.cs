using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>A server whose data can be backed up while it runs.</summary>
/// <param name="file">The server's database. It is created if it does not exist.</param>
sealed class SimulatedServer(string file, ManualClock clock) : IDisposable
{
    public CloudHost Host { get; } = new(new SqliteDatabase(file), time: clock);

    /// <summary>Id of the account that the player uses on all devices; empty if they have different ones.</summary>
    public string Account { get; set; } = "";

    /// <summary>Id of the player's team; empty if there is none, null if it is unknown.</summary>
    public string? Team { get; set; } = "";

    /// <summary>Copies the current data to another file, and returns a server that uses the copy. Both servers have the same id.</summary>
    public SimulatedServer RestoreTo(string otherFile)
    {
        using var connection = new SqliteDatabase(file).Open();
        using var command = connection.CreateCommand();
        command.CommandText = $"vacuum into '{otherFile}'";
        command.ExecuteNonQuery();
        return new(otherFile, clock) { Account = Account, Team = Team };
    }

    public void Dispose() => Host.Dispose();
}
