using Trillium.Cloud;

namespace Trillium.Tools;

/// <summary>A player who plays on most days until they lose interest. Each request is answered at once.</summary>
sealed class Visitor(CloudHost host, string country, int level, DateTime lastDay)
{
    readonly DeviceKey key = new();
    CloudClient client = null!;

    public string Id { get; private set; } = "";
    public int Level { get; private set; } = level;
    public string Country => country;
    public DateTime LastDay => lastDay;

    /// <summary>Empty if the player has not founded a team.</summary>
    public string OwnTeam { get; private set; } = "";

    /// <summary>Starts the game, reports some new levels and closes the game.</summary>
    /// <param name="act">Called before the player closes the game.</param>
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

    public void FoundTeam() => OwnTeam = Call("createGuild", new() { ["name"] = "Own garden" }).GetString("id");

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
