using System.Text.Json.Serialization;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Template for new live events, shown only to testers. Players who join and win enough levels receive a prize after the season.</summary>
public sealed class SampleEvent() : SeasonalEvent<SampleConfig, SampleProgress>(new(Id, "Sample"), SampleJson.Default)
{
    public const string Id = "sample";

    public override int LevelRequired => 5;

    public override void OnLevelEnd(LevelResult result)
    {
        if (Progress.IsJoined && result.IsWon) Progress = Progress with { Levels = Progress.Levels + 1 };
    }

    protected override bool IsTakingPart => Progress.IsJoined;

    protected override int BadgeCount => Progress.IsJoined ? 0 : 1;

    protected override Box BuildIcon() => new Icon("icons/weekly");

    protected override void Show() => CloseWithSeason(StateManager.I.Open(new SamplePopUp(this)));

    protected override RewardPack? GetPendingRewards(SampleConfig config, int turnNumber, SampleProgress progress, bool hasLeft) =>
        hasLeft && progress.Levels >= config.Levels && !progress.IsPaid ? new("Sample", config.Prize) : null;

    protected override SampleProgress WithRewardsClaimed(SampleConfig config, SampleProgress progress) => progress with { IsPaid = true };

    internal void Join() => Progress = new() { IsJoined = true };
}

/// <summary>Schedule of the event, the number of levels to win, and the prize for that.</summary>
public sealed record SampleConfig : DefaultEventConfig
{
    public int Levels { get; init; }
    public RewardData[] Prize { get => field ?? []; init; }

    public override string? ValidationError => base.ValidationError ?? (RewardData.ToRewards(Prize).Length > 0 ? null : "it has no prize");
}

/// <summary>Whether the player has joined, how many levels they have won since, and whether they have received the prize.</summary>
public sealed record SampleProgress
{
    public bool IsJoined { get; init; }
    public int Levels { get; init; }
    public bool IsPaid { get; init; }
}

[JsonSerializable(typeof(DefaultEventConfig))]
[JsonSerializable(typeof(Dictionary<string, Season<SampleConfig, SampleProgress>>))]
sealed partial class SampleJson : JsonSerializerContext;

sealed class SamplePopUp : PopUp
{
    public SamplePopUp(SampleEvent sample)
    {
        var (won, required) = (sample.Progress.Levels, sample.Config!.Levels);
        var task = required == 1 ? "Win a level" : $"Win {required} levels";
        Children =
        [
            Panel = new Panel(sample.Title)
            {
                Y = 960, Size = new(900, 700), OnClose = Close,
                Children =
                [
                    new Label(sample.Progress.IsJoined ? $"Levels won: {won} of {required}" : $"{task}\nbefore time runs out!",
                        Look.Text with { Size = 46 })
                    {
                        Y = 320,
                    },
                    sample.Progress.IsJoined
                        ? new PushButton("CONTINUE", Look.Honey) { Y = 510, OnClick = Close }
                        : new PushButton("JOIN", Look.Honey)
                        {
                            Y = 510,
                            OnClick = () =>
                            {
                                sample.Join();
                                Close();
                            },
                        },
                ],
            },
        ];
    }
}
