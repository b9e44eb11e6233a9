using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;
using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.SocialScreens;
using Trillium.SpecialWeek;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>The files of players contain the keys of stored values, and the names of the properties of stored records.</summary>
public sealed class StoredNameTests
{
    static readonly JsonSerializerOptions options = new()
    {
        TypeInfoResolver = JsonTypeInfoResolver.Combine(
            LevelSnapshotJson.Default, EventsJson.Default, SpecialWeekJson.Default, KitJson.Default, ChatJson.Default),
    };

    /// <summary>Types of stored records, each with a text that players may have in their files. Never change a name here: give a renamed property its
    /// old one with a <see cref="JsonPropertyNameAttribute"/>.</summary>
    public static TheoryData<Type, string> StoredRecords => new()
    {
        {
            typeof(LevelSnapshot), """
                { "Level": 33, "Layout": "AAEC", "Kinds": [ "tiles/00-garden/bee" ], "HasExtraSlot": true, "Stars": 12, "Guests": 6, "GuestId": "race",
                  "GuestsFound": 2, "GuestPoints": 4, "Continues": 1, "IsLost": true, "IsPaid": true,
                  "Board": [ { "X": 1, "Y": 2, "Layer": 3, "Pile": 4, "Kind": 5, "Effect": 3, "Cracks": 2, "Leaves": 1 } ],
                  "Dock": [ { "X": 1 } ], "Beside": [ { "X": 2 } ] }
                """
        },
        {
            typeof(Dictionary<string, Season<TournamentEventConfig, RaceProgress>>), """
                { "race 2024-05-06T00:00:00": { "Key": "race", "Start": "2024-05-06T00:00:00", "Number": 1, "Config": { "Enable": true },
                  "IsGuessed": true, "IsLeft": true, "LeftFor": "2024-05-13T00:00:00", "OriginalNumber": 2, "Restarts": 1,
                  "Progress": { "JoinedAt": "2024-05-06T09:00:00Z", "Hours": 159, "MoreHours": [ 24 ], "Difficulty": 1, "Score": 3,
                    "Opponents": [ { "Name": "Hope", "Country": "VU", "Bot": 2, "Seed": 7 } ], "ScoredAt": "2024-05-06T10:00:00Z", "WinStreak": 2,
                    "EndedAt": "2024-05-13T00:00:00Z", "Beaten": 4, "IsPaid": true, "SeenPlace": 5, "SeenScore": 1,
                    "ShownOn": "2024-05-07T00:00:00", "TimesShown": 1 } } }
                """
        },
        {
            typeof(Dictionary<string, Season<WeeklyChallengeEventConfig, UserProgress>>),
            """{ "week": { "Progress": { "Collected": 5, "Paid": 1 } } }"""
        },
        {
            typeof(Dictionary<string, Season<MissionPassEventConfig, MissionPassUserProgress>>), """
                { "pass": { "Progress": { "Steps": 9, "SeenSteps": 8, "WaitingSteps": 1, "OpenCount": 3, "HasPass": true, "BonusBankLevel": 7,
                  "BankPaid": 5, "Claimed": [ { "CheckPoint": 2, "IsVip": true } ] } } }
                """
        },
        {
            typeof(RewardPack[]),
            """[ { "Reason": "Star Race", "Rewards": [ { "Type": "C", "Amount": 700 } ], "Skin": "Blue_Gift" } ]"""
        },
        {
            typeof(SpecialWeekUserData), """
                { "_specialWeekString": "xmas", "_startDateString": "2026-12-19", "CurrentProgressLevel": 4, "SeenProgressLevel": 3, "ClaimedReward": 1,
                  "StartObjectIndex": 36 }
                """
        },
        { typeof(PurchasedSpendHistory), """{ "Prices": [ { "ProductId": "noads" } ] }""" },
        {
            typeof(UnsentMessage[]),
            """[ { "Text": "Hello", "Date": "2026-12-19T10:00:00+00:00", "PreviousDate": "2026-12-19T09:00:00+00:00" } ]"""
        },
    };

    [Theory]
    [MemberData(nameof(StoredRecords))]
    public void Record_stored_by_an_earlier_version_keeps_all_its_values(Type type, string stored)
    {
        var typeInfo = options.GetTypeInfo(type);
        var savedAgain = JsonSerializer.Serialize(JsonSerializer.Deserialize(stored, typeInfo), typeInfo);
        Assert.Empty(GetValues(JsonNode.Parse(stored)).Except(GetValues(JsonNode.Parse(savedAgain))));
    }

    /// <summary>What players would miss most. Never change a key here, even if it names something else today.</summary>
    [Fact]
    public void Numbers_stored_by_an_earlier_version_are_kept()
    {
        using var fresh = new FreshGame();
        (string Key, Func<int> Read)[] numbers =
        [
            ("level", GameData.GetCurrentLevel), ("heart", GameData.GetHeart), ("diamond", () => Stock.Coins.Count),
            ("tileReturn", () => BoosterType.TileReturn.Stock.Count), ("freeze", () => BoosterType.Shuffle.Stock.Count),
            ("hint", () => BoosterType.Hint.Stock.Count), ("extraBox", () => BoosterType.ExtraBox.Stock.Count),
            ("thunder", () => TimedBooster.Thunder.Stock.Count), ("extraTime", () => TimedBooster.ExtraTime.Stock.Count),
            ("PiggyBankProgress", PiggyBankController.GetPiggybankProgress),
            ("QL_LevelChestReward", () => GameData.LevelChestWins), ("StarChestProgress", () => GameData.StarChestStars),
        ];
        foreach (var (i, number) in numbers.Index()) Storage.I.SetText(number.Key, $"{i + 10}");
        Assert.Equal(numbers.Select((number, i) => (number.Key, i + 10)), numbers.Select(number => (number.Key, number.Read())));
    }

    /// <summary>Returns each value with its path.</summary>
    static IEnumerable<string> GetValues(JsonNode? node) => node switch
    {
        JsonObject fields => fields.SelectMany(field => GetValues(field.Value)),
        JsonArray items => items.SelectMany(GetValues),
        _ => [$"{node?.GetPath()}: {node}"],
    };
}
