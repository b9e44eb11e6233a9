namespace Trillium.Tools;

partial class FreshGame
{
    /// <summary>Settings that docs/events.md invites to change, with the values that the tests expect.</summary>
    const string TestedSettings = """
        {
          "HasAds": true, "CoinToContinue": 900, "CommunityPage": "", "LevelCollection": "", "SpecialWeek": "",
          "GameEvent": {
            "events": [
              { "key": "MissionPass", "type": "missionpass" }, { "key": "WeeklyChallenge", "type": "collectobject" },
              { "key": "StarRace", "type": "tournamentV2" }, { "key": "ElementHunt", "type": "tournamentV2" }, { "key": "Sample", "type": "sample" }
            ]
          }
        }
        """;

    static partial void WriteSettings(string playerFolder)
    {
        Directory.CreateDirectory(playerFolder);
        File.WriteAllText(Path.Combine(playerFolder, "configuration.json"), TestedSettings);
    }
}
