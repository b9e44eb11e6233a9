using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tools;

/// <summary>A remote configuration that only contains the calendar of the daily reward.</summary>
sealed class CalendarConfiguration : IRemoteConfiguration
{
    const string CalendarJson = """
        { "DailyReward": [
          { "Note": "Day1", "RewardLists": [{ "Rewards": ["C,20"], "HasReward": false }] },
          { "Note": "Day2", "RewardLists": [{ "Rewards": ["C,21"], "HasReward": true }] },
          { "Note": "Day3", "RewardLists": [{ "Rewards": ["C,22", "H,6"], "HasReward": false }] },
          { "Note": "Day4", "RewardLists": [{ "Rewards": ["C,22", "F,6"], "HasReward": false }] },
          { "Note": "Day5", "RewardLists": [{ "Rewards": ["C,22", "E,6"], "HasReward": true }] },
          { "Note": "Day6", "RewardLists": [{ "Rewards": ["C,22", "E,6"], "HasReward": false }] },
          { "Note": "Day7", "RewardLists": [
            { "Rewards": ["C,27", "H,5", "E,32", "H,5", "F,6", "M,9"], "HasReward": true },
            { "Rewards": ["C,22", "H,6"], "HasReward": false } ] } ] }
        """;

    public void Fetch(Action<bool> onFetched) => Game.Current.Post(() => onFetched(true));

    public string? Get(string key) => key == FirebaseRemoteConfigMgr.DailyReward ? CalendarJson : null;
}
