using System.Text.Json.Serialization;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;

namespace Trillium.Tests;

/// <summary>A small event: who has joined collects the levels they win, and is paid when the season is over.</summary>
sealed class SampleEvent() : SeasonalEvent<SampleConfig, SampleProgress>(new("sample", "Sample"), SampleJson.Default)
{
    public override int LevelRequired => 5;

    public override void OnLevelEnd(LevelResult result)
    {
        if (Progress.IsJoined && result.IsWon) Progress = Progress with { Levels = Progress.Levels + 1 };
    }

    protected override bool IsTakingPart => Progress.IsJoined;

    protected override int Waiting => Progress.IsJoined ? 0 : 1;

    protected override Box BuildIcon() => new Icon("icons/weekly");

    protected override void Show() => StateManager.I.Open(new SamplePopUp { OnJoin = () => Progress = new() { IsJoined = true } });

    protected override void OnSeasonOver()
    {
        if (Progress.Levels >= Config!.Levels) LeaveSeason(new RewardPack("Sample", Config.Prize));
        else LeaveSeason();
    }
}

sealed class SampleConfig : DefaultEventConfig
{
    public int Levels { get; init; }
    public RewardData[] Prize { get => field ?? []; init; }

    public override string? Fault => base.Fault ?? (RewardData.Read(Prize).Length > 0 ? null : "it has no prize");
}

sealed record SampleProgress
{
    public bool IsJoined { get; init; }
    public int Levels { get; init; }
}

[JsonSerializable(typeof(DefaultEventConfig))]
[JsonSerializable(typeof(Season<SampleConfig>))]
[JsonSerializable(typeof(SampleProgress))]
sealed partial class SampleJson : JsonSerializerContext;

sealed class SamplePopUp : PopUp
{
    public required Action OnJoin { get; init; }

    public SamplePopUp() => Children =
    [
        new PushButton("JOIN", Look.Honey)
        {
            Y = 900,
            OnClick = () =>
            {
                OnJoin!();
                Close();
            },
        },
    ];
}
