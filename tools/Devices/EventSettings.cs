using System.Globalization;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tools;

/// <summary>Settings of live events. Each gift pays a different number of coins, so that the amount identifies it.</summary>
sealed class EventSettings : IRemoteConfiguration
{
    /// <summary>Number of coins that the first gift pays. Each further gift pays one more.</summary>
    const int FirstGiftCoins = 10_000;
    const string BankJson = """ "BonusBankValueNeededPerClaim": 6 """;

    static readonly DateTime firstDay = new(2026, 12, 1);
    readonly Dictionary<string, string> settings = [];
    readonly List<string> giftNames = [];

    public EventSettings()
    {
        var events = new List<string>();
        for (var month = 0; month < 5; month++)
        {
            var checkpoints = string.Join(", ", Enumerable.Range(0, 7).Select(i =>
                $$"""{ "checkpoint": { "missions": ["L,{{(i == 0 ? 0 : 4)}}"], "free": ["C,{{AddGift($"pass {month} point {i}")}}"], """
                + $$""" "vip": ["C,{{AddGift($"pass {month} point {i} vip")}}"] } }"""));
            Add("missionpass", firstDay.AddMonths(month), firstDay.AddMonths(month + 1),
                $$""" "levelRequired": 10, "data": { {{BankJson}} }, "checkpoints": [ {{checkpoints}} ] """);
        }
        for (var week = 0; week < 20; week++)
        {
            var (start, end) = (firstDay.AddDays(7 * week), firstDay.AddDays(7 * week + 7));
            var checkpoints = string.Join(", ", Enumerable.Range(0, 6).Select(i =>
                $$"""{ "mission": 4, "type": "C", "reward": {{AddGift($"week {week} point {i}")}} }"""));
            Add("collectobject", start, end, $$""" "objects": [1], "checkpoints": [ {{checkpoints}} ] """);
            var rewardPacks = string.Join(", ", Enumerable.Range(1, 3).Select(place =>
                $$"""{ "placement": {{place}}, "rewardsListInEachPack": [ { "type": "C", "amount": {{AddGift($"race {week}")}} } ] }"""));
            Add("tournamentV2", start.AddDays(2), end.AddDays(1), $$"""
                "LevelUnlock": 10, "MaxUsersAllow": 3, "MaximumPoint": 10, "WinStreak": [1, 2, 3, 5],
                    "RewardsContent": { "rewardPacks": [ {{rewardPacks}} ] }
                """);
        }
        settings["GameEvent"] = $$"""{ "events": [ {{string.Join(", ", events)}} ] }""";

        void Add(string type, DateTime start, DateTime end, string otherFields)
        {
            var key = $"{type}{events.Count}";
            events.Add($$"""{ "key": "{{key}}", "type": "{{type}}" }""");
            settings[key] = $$"""
                { "enable": true, "startDate": "{{Format(start)}}", "endDate": "{{Format(end)}}", "loop": { "type": "none" }, {{otherFields}} }
                """;
        }
    }

    /// <summary>Returns the name of the gift that pays this number of coins; null for other rewards.</summary>
    public string? FindGift(int coins) => giftNames.ElementAtOrDefault(coins - FirstGiftCoins);

    void IRemoteConfiguration.Fetch(Action<bool> onFetched) => Game.Current.Post(() => onFetched(true));
    string? IRemoteConfiguration.Get(string key) => settings.GetValueOrDefault(key);

    static string Format(DateTime date) => date.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);

    int AddGift(string name)
    {
        giftNames.Add(name);
        return FirstGiftCoins + giftNames.Count - 1;
    }
}
