using System.Text.Json.Nodes;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Shop;
using Trillium.SpecialWeek;

namespace Trillium.Tools;

/// <summary>Runs the game. On some nights a setting changes, now and then with a slip in it; no season may be missing for that but one that was
/// switched off.</summary>
sealed class GameOwner(Random random) : IRemoteConfiguration
{
    const string Week = "WeeklyChallenge", Race = "StarRace", Pass = "MissionPass", Feast = "SpecialWeek", Chain = "EventOffer";

    /// <summary>Other settings than usual, each by what is said of it. Null is as usual.</summary>
    static readonly (string Key, string Change, Func<string, string>? Write)[] changes =
    [
        .. new[] { Week, Race }.SelectMany(key =>
            Seasons(key, """{ "type": "day", "value": 14, "delay": 0 }""", """{ "type": "day", "value": 5, "delay": 0 }""")
                // One of these begins on the first of December.
                .Append((key, "all winter", text => With(text, "loop", """{ "type": "day", "value": 71, "delay": 0 }""")))),
        (Week, "corrected", text => With(text, "checkpoints", """
            [ { "mission": 9, "reward": 40, "type": "C" }, { "mission": 4, "reward": 1, "type": "S" }, { "mission": 90, "reward": 70, "type": "C" } ]
            """)),
        .. Seasons(Pass, """{ "type": "month", "value": 5, "delay": 0 }""", """{ "type": "day", "value": 20, "delay": 0 }"""),
        (Feast, "longer", _ => """{ "special_week": "xmas", "start_date": "12/18/2026", "days": 14 }"""),
        (Feast, "shorter", _ => """{ "special_week": "xmas", "start_date": "12/18/2026", "days": 5 }"""),
        (Feast, "of last year", _ => """{ "special_week": "xmas", "start_date": "12/18/2025" }"""),
        (Feast, "mistyped", _ => """{ "special_week": "xams", "start_date": "12/18/2026" }"""),
        (Feast, "as usual", null),
        (Chain, "longer", _ => "01/20/2027 18:00:00,winter"),
        (Chain, "of last year", _ => "12/31/2025 18:00:00,winter"),
        (Chain, "mistyped", _ => "soon,winter"),
        (Chain, "as usual", null),
    ];

    readonly Dictionary<string, string> changed = [];
    readonly Dictionary<string, DateTime> switchedOff = [];
    IRemoteConfiguration shipped = null!;

    /// <summary>What was changed last night.</summary>
    public string News { get; private set; } = "";

    /// <summary>Its settings are those that come with the game, but for what was changed.</summary>
    public void TakeOver(Game game)
    {
        shipped = game.Get<IRemoteConfiguration>();
        game.Register<IRemoteConfiguration>(this);
    }

    /// <param name="today">The true local date.</param>
    public void ChangeMind(DateTime today)
    {
        News = "";
        if (random.Next(3) == 0) return;
        var (key, change, write) = changes[random.Next(changes.Length)];
        if (write is null) changed.Remove(key);
        else changed[key] = write(shipped.Get(key) ?? "");
        if (change == "off") switchedOff[key] = today;
        News = $"  {key} {change}";
    }

    /// <summary>A line for each season that should run at home and does not.</summary>
    public IEnumerable<string> Missing()
    {
        if (StateManager.I.CurrentState is not StateHome) return [];
        if (GameEvent.Now is not { } now) return ["nobody knows the date"];
        return new[]
        {
            IsMissing(Week, "collectobject", Features.I.Get<WeeklyChallengeGameEvent>().Config),
            IsMissing(Race, "tournamentV2", Features.I.Get<TournamentGameEvent>().Config),
            IsMissing(Pass, "missionpass", Features.I.Get<MissionPassGameEvent>().Config),
            FeastCalendar.Find(now) is not null && SpecialWeekManager.I.MasterData is null ? Feast : null,
            EventOffer.Current is null && HasUsualChain() ? Chain : null,
        }.OfType<string>().Select(key => $"{key} is missing");

        string? IsMissing<T>(string key, string id, T? running) where T : DefaultEventConfig
        {
            if (running is not null || PendingRewards.Packs.Count > 0) return null;
            var present = Array.Find(GameEventConfig.FetchEvents<T>(id, EventsJson.Default), config => config.Key == key);
            var isOff = present is { Enable: false } || switchedOff.GetValueOrDefault(key) >= present?.GetSeasonStartDate(present.GetSeason(now));
            return isOff ? null : key;
        }
    }

    void IRemoteConfiguration.Fetch(Action<bool> fetched) => shipped.Fetch(fetched);
    string? IRemoteConfiguration.Get(string key) => changed.GetValueOrDefault(key) ?? shipped.Get(key);
    IEnumerable<string> IRemoteConfiguration.GetAll(string key) => shipped.GetAll(key).Prepend(changed.GetValueOrDefault(key)).OfType<string>();

    static (string, string, Func<string, string>?)[] Seasons(string key, string longer, string shorter) =>
    [
        (key, "longer", text => With(text, "loop", longer)), (key, "shorter", text => With(text, "loop", shorter)),
        (key, "off", text => With(text, "enable", "false")), (key, "as usual", null), (key, "as usual", null),
        (key, "mistyped", text => text.Replace("startDate", "starDate")), (key, "cut off", text => text[..^9]),
    ];

    static string With(string text, string name, string value)
    {
        var node = JsonNode.Parse(text)!;
        node[name] = JsonNode.Parse(value);
        return node.ToJsonString();
    }

    /// <summary>Something is left of the season's own, and no other one hangs in its place.</summary>
    bool HasUsualChain()
    {
        if (!changed.Remove(Chain, out var set)) return false;
        var isThere = EventOffer.Current is not null && !(EventOffer.Read(set)?.TimeLeft > TimeSpan.Zero);
        changed[Chain] = set;
        return isThere;
    }
}
