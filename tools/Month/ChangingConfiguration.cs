using System.Text.Json.Nodes;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Shop;
using Trillium.SpecialWeek;

namespace Trillium.Tools;

/// <summary>A remote configuration that changes on some nights, sometimes with errors.</summary>
sealed class ChangingConfiguration(Random random) : IRemoteConfiguration
{
    const string Week = "WeeklyChallenge", Race = "StarRace", Pass = "MissionPass", Feast = "SpecialWeek", Offer = "EventOffer";

    /// <summary>Possible changes of the settings. The function returns the new text; null instead of a function restores the default.</summary>
    static readonly (string Key, string Description, Func<string, string>? CreateText)[] changes =
    [
        .. new[] { Week, Race }.SelectMany(key =>
            CreateSeasonChanges(key, """{ "type": "day", "value": 14, "delay": 0 }""", """{ "type": "day", "value": 5, "delay": 0 }""")
                // With this length, a season begins on 1 December.
                .Append((key, "all winter", text => SetProperty(text, "loop", """{ "type": "day", "value": 71, "delay": 0 }""")))),
        (Week, "corrected", text => SetProperty(text, "checkpoints", """
            [ { "mission": 9, "reward": 40, "type": "C" }, { "mission": 4, "reward": 1, "type": "S" }, { "mission": 90, "reward": 70, "type": "C" } ]
            """)),
        .. CreateSeasonChanges(Pass, """{ "type": "month", "value": 5, "delay": 0 }""", """{ "type": "day", "value": 20, "delay": 0 }"""),
        (Feast, "longer", _ => """{ "special_week": "xmas", "start_date": "12/18/2026", "days": 14 }"""),
        (Feast, "shorter", _ => """{ "special_week": "xmas", "start_date": "12/18/2026", "days": 5 }"""),
        (Feast, "of last year", _ => """{ "special_week": "xmas", "start_date": "12/18/2025" }"""),
        (Feast, "mistyped", _ => """{ "special_week": "xams", "start_date": "12/18/2026" }"""),
        (Feast, "as usual", null),
        (Offer, "longer", _ => "01/20/2027 18:00:00,winter"),
        (Offer, "of last year", _ => "12/31/2025 18:00:00,winter"),
        (Offer, "mistyped", _ => "soon,winter"),
        (Offer, "as usual", null),
    ];

    readonly Dictionary<string, string> overrides = [];
    IRemoteConfiguration original = null!;

    /// <summary>Describes the change of the last night; empty if there was none.</summary>
    public string LastChange { get; private set; } = "";

    /// <summary>Replaces the game's configuration, and reads unchanged settings from the original one.</summary>
    public void Register(Game game)
    {
        original = game.Get<IRemoteConfiguration>();
        game.Register<IRemoteConfiguration>(this);
    }

    /// <summary>Changes a random setting, or nothing.</summary>
    public void ChangeSetting()
    {
        LastChange = "";
        if (random.Next(3) == 0) return;
        var (key, description, createText) = changes[random.Next(changes.Length)];
        if (createText is null) overrides.Remove(key);
        else overrides[key] = createText(original.Get(key) ?? "");
        LastChange = $"  {key} {description}";
    }

    /// <summary>Returns a message for each event that should be active on the home screen but is missing.</summary>
    public IEnumerable<string> FindMissingEvents()
    {
        if (StateManager.I.CurrentState is not StateHome) return [];
        if (GameEvent.Now is not { } now) return ["the date is unknown"];
        return new[]
        {
            GetKeyIfMissing(Week, "collectobject", Features.I.Get<WeeklyChallengeGameEvent>().Config),
            GetKeyIfMissing(Race, "tournamentV2", Features.I.Get<TournamentGameEvent>().Config),
            GetKeyIfMissing(Pass, "missionpass", Features.I.Get<MissionPassGameEvent>().Config),
            FeastCalendar.Find(now) is not null && SpecialWeekManager.I.MasterData is null ? Feast : null,
            EventOffer.Current is null && HasDefaultOffer() ? Offer : null,
        }.OfType<string>().Select(key => $"{key} is missing");

        string? GetKeyIfMissing<T>(string key, string eventType, T? activeConfig) where T : DefaultEventConfig
        {
            if (activeConfig is not null || PendingRewards.Packs.Count > 0) return null;
            return Array.Find(GameEventConfig.FetchEvents<T>(eventType, EventsJson.Default), config => config.Key == key) is { Enable: false }
                ? null
                : key;
        }
    }

    void IRemoteConfiguration.Fetch(Action<bool> onFetched) => original.Fetch(onFetched);
    string? IRemoteConfiguration.Get(string key) => overrides.GetValueOrDefault(key) ?? original.Get(key);
    IEnumerable<string> IRemoteConfiguration.GetAll(string key) => original.GetAll(key).Prepend(overrides.GetValueOrDefault(key)).OfType<string>();

    static (string, string, Func<string, string>?)[] CreateSeasonChanges(string key, string longer, string shorter) =>
    [
        (key, "longer", text => SetProperty(text, "loop", longer)), (key, "shorter", text => SetProperty(text, "loop", shorter)),
        (key, "off", text => SetProperty(text, "enable", "false")), (key, "as usual", null), (key, "as usual", null),
        (key, "mistyped", text => text.Replace("startDate", "starDate")), (key, "cut off", text => text[..^9]),
    ];

    static string SetProperty(string text, string name, string value)
    {
        var node = JsonNode.Parse(text)!;
        node[name] = JsonNode.Parse(value);
        return node.ToJsonString();
    }

    /// <summary>Whether the season's own offer should be shown, because the changed setting contains no current one.</summary>
    bool HasDefaultOffer()
    {
        if (!overrides.Remove(Offer, out var changedText)) return false;
        var isAvailable = EventOffer.Current is not null && !(EventOffer.Parse(changedText)?.TimeLeft > TimeSpan.Zero);
        overrides[Offer] = changedText;
        return isAvailable;
    }
}
