using Trillium.Cloud;

namespace Trillium.Tools;

/// <summary>A simulated player who uses only the cloud client, not the game.</summary>
sealed class Visitor(CloudHost host, string country, int level, DateTime lastDay)
{
    readonly DeviceKey key = new();
    CloudClient client = null!;

    public string Id { get; private set; } = "";
    public int Level { get; private set; } = level;
    public string Country => country;
    public DateTime LastDay => lastDay;

    /// <summary>ID of the team that the player has founded; empty for none.</summary>
    public string OwnTeamId { get; private set; } = "";

    /// <summary>Connects to the cloud, reports the player's level and disconnects.</summary>
    /// <param name="act">Sends further requests before the player disconnects.</param>
    public void Play(int newLevels, Action? act = null)
    {
        using (client = new(onMessage => host.Connect(onMessage), key, post: action => action(), canReconnect: false))
        {
            Id = ((Fields)Send("enterAnonymously", [])!).GetString("id");
            Level += newLevels;
            var profile = new Fields { ["displayName"] = "Visitor", ["country"] = country, ["level"] = Level };
            Send("merge", new() { ["path"] = $"{Collections.User}/{Id}", ["fields"] = profile });
            Call("pushLeaderboardData", new() { ["leaderboardId"] = Leaderboards.Players, ["value"] = Level });
            act?.Invoke();
        }
    }

    public void CreateTeam() => OwnTeamId = Call("createGuild", new() { ["name"] = "Own garden" }).GetString("id");

    public void JoinTeam(string id) => Call("sendGuildApplication", new() { ["guildId"] = id });

    Fields Call(string name, Fields arguments) => (Fields)Send("call", new() { ["name"] = name, ["arguments"] = arguments })!;

    object? Send(string operation, Fields message)
    {
        Answer<object?>? answer = null;
        client.SendRequest(operation, message, result => answer = result);
        host.Work();
        return answer is { Error: null } success ? success.Value : throw new RequestRejectedException(answer?.Error ?? "The cloud has not answered");
    }
}
