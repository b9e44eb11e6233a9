using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>Sets the cloud's clock wrong for some minutes, as before a server has synchronized it, and then lets two days pass. Checks that nothing
/// is lost and that nobody has to wait.</summary>
public sealed class WrongClockSimulation(Database database) : IDisposable
{
    const int MaxNeighbours = 100;

    /// <summary>Begins less than a day before a season ends.</summary>
    readonly ManualClock clock = new() { UtcNow = new(2026, 12, 31, 12, 0, 0, DateTimeKind.Utc) };
    readonly List<string> errors = [];
    readonly Dictionary<string, DeviceKey> keys = [];
    CloudHost? host;

    public void Dispose() => host?.Dispose();

    /// <param name="days">How far the clock is ahead for some minutes. Negative if it is behind.</param>
    /// <param name="isRestarted">Whether the cloud restarts whenever the clock is set.</param>
    public void Run(int days, bool isRestarted)
    {
        Restart();
        Device anna = Open("Anna"), bo = Open("Bo"), guest = Open();
        var guildId = CreateTeam(anna);
        bo.Call("sendGuildApplication", new() { ["guildId"] = guildId });
        bo.Add("UserMail", new() { ["uid"] = anna.Id, ["message"] = "Hello" });
        GiveGift(bo, anna, guildId, "coin");
        SendStars(anna, 100);
        SendStars(bo, 50);
        AdvanceMinutes(5);
        long GetTotalLevel() => anna.Call("getTopRanks", new() { ["leaderboardId"] = Leaderboards.Players }).GetList("topRanks").OfType<Fields>()
            .Sum(entry => entry.GetLong("value"));
        var totalLevel = GetTotalLevel();

        void SetClock(int change)
        {
            clock.UtcNow += TimeSpan.FromDays(change);
            if (isRestarted)
            {
                Restart();
                (anna, bo, guest) = (Open("Anna"), Open("Bo"), Open());
            }
            AdvanceMinutes(5);
        }
        SetClock(days);
        GiveGift(bo, anna, guildId, "live");
        SendStars(anna, 10);
        var cia = Open("Cia");
        var otherGuildId = CreateTeam(cia);
        SetClock(-days);

        Assert.Equal(111, SendStars(anna, 1));
        for (var hour = 0; hour < 48; hour++)
        {
            // Neighbours join only teams with active players.
            if (hour % 12 == 0) Open("Cia").Merge($"User/{cia.Id}", new() { ["portrait"] = $"{hour}" });
            AdvanceMinutes(60);
        }
        Assert.Equal(3, anna.FindIds(new Query("UserMail").Where("sender", bo.Id)).Count);
        Assert.True(guest.Read($"User/{guest.Id}").Exists);
        Assert.Equal(6, anna.Read($"UserGuild/{otherGuildId}").Fields.GetList("members").Count);
        // While the clock is ahead, neighbours win as many levels as if the time had passed. Otherwise each wins up to three a day.
        if (days < 0) Assert.InRange(GetTotalLevel() - totalLevel, 1, MaxNeighbours * 3 * 3);
        // The season has ended on its date, with all stars, and a wrong clock does not open it again.
        Assert.Equal(1, SendStars(anna, 1));
        SetClock(-days);
        SetClock(days);
        Assert.Equal(2, SendStars(anna, 1));
        var season = Assert.Single(anna.Await<IReadOnlyList<Document>>(callback =>
            anna.Cloud.Documents.Find(new Query("LeaderboardHistory").Where("leaderboardId", Leaderboards.Stars), callback)));
        Assert.Equal(new DateTimeOffset(2027, 1, 1, 8, 0, 0, TimeSpan.Zero), season.Fields.GetTimestamp("endTime")!.Value.Time);
        Assert.Equal([111, 50], new[] { anna, bo }.Select(player => player.Read($"{season.Path}/TopItems/{player.Id}").Fields.GetLong("value")));

        GiveGift(bo, anna, guildId, "coin");
        CreateTeam(Open("Dan"));
        Assert.Empty(errors);
    }

    void Restart()
    {
        host?.Dispose();
        host = new(database, new() { MaxNeighbours = MaxNeighbours }, clock, errors.Add);
        for (var i = 0; i < 10; i++) host.Work();
    }

    /// <summary>Opens the same device again if the name is the same. Without a name, the player has only a profile.</summary>
    Device Open(string name = "")
    {
        if (!keys.TryGetValue(name, out var key)) keys.Add(name, key = new());
        var device = new Device(key => new LocalCloud(host!, key), key);
        if (name.Length > 0) return device.SignInAs(name);
        device.SignIn("guest");
        device.Merge($"User/{device.Id}", new() { ["firebaseUserId"] = device.Id });
        return device;
    }

    /// <summary>Lets time pass in small steps, as the cloud sees it.</summary>
    void AdvanceMinutes(int minutes)
    {
        for (var i = 0; i < 5; i++)
        {
            clock.Advance(TimeSpan.FromMinutes(minutes / 5.0));
            host!.Work();
        }
    }

    static string CreateTeam(Device player) => player.Call("createGuild", new() { ["name"] = "Own garden" }).GetString("id");

    static long SendStars(Device player, int count) =>
        player.Call("pushLeaderboardData", new() { ["leaderboardId"] = Leaderboards.Stars, ["value"] = count }).GetLong("value");

    void GiveGift(Device giver, Device player, string guildId, string kind)
    {
        var requestId = player.Add("UserChat", new()
        {
            ["channel"] = guildId, ["typeChat"] = $"donate_{kind}", ["isPublic"] = true, ["ttl"] = Timestamp.From(clock.UtcNow + TimeSpan.FromDays(1)),
        });
        AdvanceMinutes(5);
        giver.Add("UserMail", new()
        {
            ["uid"] = player.Id, ["ask"] = requestId, ["GiftMails"] = new List<object?> { new Fields { ["nameGift"] = kind } },
        });
    }
}
