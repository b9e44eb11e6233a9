using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Social;

/// <summary>Page of the test screen for leaderboards and their closed seasons.</summary>
sealed class SocialLeaderboardDemo : DemoPage
{
    const int MaxAroundRanks = 10;

    static readonly string[] leaderboardIds = [Leaderboards.Players, Leaderboards.Teams, Leaderboards.Test];

    readonly DropDown boardSelector = new([new("Players"), new("Teams"), new("This month")]);

    protected override IReadOnlyList<Box> Fields => [boardSelector];

    protected override IReadOnlyList<(string, Action)> Commands =>
    [
        ("PUSH", Push),
        ("BEST", () => ShowRanks("all")),
        ("COUNTRY", () => ShowRanks(UserManager.I.CurrentUser?.GetString("country") ?? "all")),
        ("RANK", () => LeaderboardManager.I.GetRank(LeaderboardId, TeamId, callback: answer => Show(answer, rank => [new($"Place {rank + 1}")]))),
        ("RULES", () => LeaderboardManager.I.GetInfo(LeaderboardId, answer => Show(answer, info =>
        [
            new(info.Name), new($"{info.Aggregation}, {info.Sorting}, best {info.MaxTopRanks}"),
            new(info.Seasonal is { } season ? $"{season.SeasonLength}, best {season.HistoryTopCount}" : "without an end"),
        ]))),
        ("SEASONS", () => LeaderboardManager.I.LoadHistory(LeaderboardId, callback: answer => Show(answer, seasons => seasons.Select(season =>
            new DemoLine($"{season.StartTime:d MMM yyyy} to {season.EndTime:d MMM yyyy}", ("SHOW", () => GetSeasonalHistoryRanks(season))))))),
    ];

    string LeaderboardId => leaderboardIds[boardSelector.SelectedIndex];

    /// <summary>The team's id for the leaderboard of teams. Empty for other leaderboards, which then use the player.</summary>
    string TeamId => LeaderboardId == Leaderboards.Teams ? UserManager.I.CurrentUser?.GetString("guild") ?? "" : "";

    protected override void OnEnable() => ShowRanks("all");

    void Push()
    {
        Fields fields = new() { ["displayName"] = UserManager.I.CurrentUser?.GetString("displayName"), ["expireTime"] = 2592000L };
        if (LeaderboardId == Leaderboards.Teams) fields["isGuild"] = true;
        var score = LeaderboardId == Leaderboards.Test ? 1 : Game.Random.Next(1, 300);
        LeaderboardManager.I.PushToLeaderboard(LeaderboardId, score, fields,
            callback: success => Lines = [new(success ? $"Pushed {score}" : "That failed")]);
    }

    void ShowRanks(string countryOrAll) => LeaderboardManager.I.GetTopRanks(LeaderboardId, countryOrAll, topAnswer =>
        LeaderboardManager.I.GetAroundRanks(LeaderboardId, MaxAroundRanks, TeamId, countryOrAll != "all", aroundAnswer => Show(topAnswer, _ =>
        {
            var (top, around) = RankMerger.MergeRanks(topAnswer.Value!, aroundAnswer.Value ?? []);
            return around.Count == 0 ? CreateLines(top) : [.. CreateLines(top), new($"TOP {top.Count}"), .. CreateLines(around)];
        })));

    /// <summary>Shows the best entries of a closed season.</summary>
    void GetSeasonalHistoryRanks(SeasonalHistory season) => LeaderboardManager.I.LoadHistoryRanks(season.Id, 10, answer => Show(answer, CreateLines));

    static IEnumerable<DemoLine> CreateLines(IReadOnlyList<LeaderboardRank> ranks) =>
        ranks.Select((entry, index) => new DemoLine($"{(entry.CurrentRank ?? index) + 1}. {entry.DisplayName}: {entry.Value}"));
}
