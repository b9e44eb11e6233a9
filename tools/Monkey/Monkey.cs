using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Social;
using Trillium.SocialScreens;

namespace Trillium.Tools;

/// <summary>Plays the complete game at random, alone or with friends, until it breaks one of the <see cref="MonkeyRules"/>. The seed determines every
/// step.</summary>
sealed class Monkey : IDisposable
{
    const int StepCount = 300;

    /// <summary>Maximum seconds until a click can do something again.</summary>
    const float MaxWaitTime = 60;

    /// <summary>Maximum seconds until the screen shows what has changed.</summary>
    const float MaxAnimationTime = 5;

    const string TeamName = "Roses";

    readonly Random random;
    readonly ManualClock clock = new();
    readonly TemporaryFolder folder = new();
    readonly CloudHost host;
    /// <summary>Reads the cloud's database directly.</summary>
    readonly Store store;
    readonly List<MonkeyDevice> devices = [];
    readonly List<string> steps = [], errors = [];
    /// <summary>The device that is used at the moment.</summary>
    MonkeyDevice device;

    public Monkey(int seed)
    {
        random = new(seed);
        clock.UtcNow = new DateTime(2026, 1, 1, 9, 0, 0, DateTimeKind.Utc).AddDays(random.Next(730));
        var databasePath = folder.GetPath("cloud.db");
        host = new(new SqliteDatabase(databasePath), new() { MaxNeighbours = 30, Region = "SE" }, clock, errors.Add);
        host.Work();
        store = new(new SqliteDatabase(databasePath), clock);
        // Half of the players are alone. Others have a friend, a second device, or both.
        string[] people = random.Next(6) switch { 0 => ["Ada", "Ben"], 1 => ["Ada", "Ada"], 2 => ["Ada", "Ben", "Ada"], _ => ["Ada"] };
        foreach (var person in people)
        {
            // Friends are advanced enough for a team.
            var level = people.Length > 1 ? random.Next(20, 400) : random.Next(4) switch { 0 => 0, 1 => random.Next(40), _ => random.Next(2000) };
            devices.Add(new(person, level, random, clock, host, new(folder.Path) { Choose = (_, answer) => answer(person) })
            {
                FrameEnded = RunOtherDevices, Rules = { HasOtherDevice = people.Count(other => other == person) > 1 },
            });
            steps.Add($"{clock.UtcNow:yyyy-MM-dd}: {person} begins at level {level + 1}");
        }
        device = devices[0];
    }

    /// <summary>Descriptions of all steps so far.</summary>
    public IReadOnlyList<string> Steps => steps;

    /// <summary>Plays until a rule is broken, and returns what is wrong; null if all rules were kept.</summary>
    public string? Play()
    {
        using var logSubscription = Log.Capture(errors.Add, LogLevel.Error);
        foreach (var each in devices) (device = each).Do(() => { });
        if (devices.Count > 1) MeetInTeam();
        for (var step = 0; step < StepCount; step++)
        {
            device = devices[random.Next(devices.Count)];
            Game.Current = device.Game;
            // The game can end at any moment, also during an animation.
            var isRestart = random.Next(100) == 0;
            if (!isRestart)
            {
                if (!device.Input.WaitUntil(() => MonkeyDevice.AcceptsInput, MaxWaitTime)) return $"{MonkeyDevice.ScreenName} accepts no input";
                if (FindBrokenRule() is { } fault) return fault;
            }
            var place = $"{clock.UtcNow:MM-dd HH:mm:ss} {device.Person}, device {devices.IndexOf(device)}, {MonkeyDevice.ScreenName}";
            steps.Add($"{place}: {(isRestart ? Restart() : random.Next(40) == 0 ? Sleep() : device.Act())}");
            device.Input.Wait(2 * random.NextSingle() * random.NextSingle());
        }
        return FindBrokenRule();
    }

    public void Dispose()
    {
        foreach (var each in devices) each.Dispose();
        store.Dispose();
        host.Dispose();
        folder.Dispose();
    }

    /// <summary>Restarts the game. The player's and the friend's other computers sleep meanwhile. Returns a description.</summary>
    string Restart()
    {
        var description = device.Restart();
        foreach (var other in devices)
            if (other != device) other.OnWokenUp();
        return description;
    }

    /// <summary>Lets minutes or weeks pass while the games stay open, because the computers sleep. Returns a description.</summary>
    string Sleep()
    {
        device.Rules.BeginStep();
        var time = TimeSpan.FromMinutes(10 * Math.Pow(10, 4 * random.NextDouble()));
        clock.Advance(time);
        foreach (var each in devices) each.OnWokenUp();
        return $"sleeps for {time.TotalHours:0.0} hours";
    }

    string? FindBrokenRule()
    {
        if (errors.Count > 0) return errors[0];
        if ((device.Rules.FindWrongStep() ?? device.Rules.FindWrongTile()) is { } wrongStep) return wrongStep;
        if (device.IsOnline && device.Rules.FindRefusal() is { } refusal) return refusal;
        if (FindLasting(MonkeyRules.FindWrongNumber) is { } wrongNumber) return wrongNumber;
        if (device.IsOnline && FindLasting(() => MonkeyRules.FindWrongTeam(store)) is { } wrongTeam) return wrongTeam;
        // Usually go on at once, because players do not wait either.
        if (random.Next(4) > 0) return null;
        device.Input.Wait(MaxAnimationTime / 2);
        return device.Rules.FindUnseenCoins() ?? MonkeyRules.FindOutdatedHome();
    }

    /// <summary>Returns what is still wrong when all animations have ended.</summary>
    string? FindLasting(Func<string?> find)
    {
        string? fault = null;
        return device.Input.WaitUntil(() => (fault = find()) is null, MaxAnimationTime) ? null : fault;
    }

    /// <summary>The first player founds a team, and the others join it. Who has two devices opens the same account on both.</summary>
    void MeetInTeam()
    {
        foreach (var each in devices)
        {
            device = each;
            if (devices.Exists(other => other != each && other.Person == each.Person)) each.SignIn(each.Person);
            each.Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = each.Person, ["country"] = "SE" }), seconds: 1);
            if (each.Do(() => SocialAccountData.HasGuild)) continue;
            var team = store.Find(new(Collections.Guild)).Find(team => team.Fields.GetString("name") == TeamName);
            each.Do(() =>
            {
                if (team is not null) GuildManager.I.GetInfo(team.Id, answer => SocialGuildManager.I.ApplyToGuild(answer.Value!));
                else SocialGuildManager.I.CreateGuild(new() { ["name"] = TeamName, ["isPublic"] = true, ["badgeId"] = "1", ["levelRequire"] = "21" });
            }, seconds: 4);
        }
        foreach (var each in devices)
        {
            // Close what has opened meanwhile.
            (device = each).Crash();
            each.Rules.BeginStep();
        }
    }

    void RunOtherDevices(double seconds)
    {
        foreach (var other in devices)
            if (other != device && other.IsOpen) other.RunIdleFrame(seconds);
    }
}
