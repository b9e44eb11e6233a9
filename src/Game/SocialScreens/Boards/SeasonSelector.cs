using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Selects the month of the ranking by stars. Shows how long the current month lasts.</summary>
sealed class SeasonSelector : Box
{
    readonly Label name;
    readonly RoundButton older, newer;
    IReadOnlyList<SeasonalHistory> seasons = [];
    /// <summary>Index of the selected month among the past ones, the latest first; -1 for the current month.</summary>
    int index = -1;

    public SeasonSelector() : base("season")
    {
        Size = new(560, 70);
        Children =
        [
            new Skin("kit/hint"),
            name = new("", Look.LightText with { Size = 32 }) { Anchor = Anchor.Center, Size = new(380, 50), ShrinksToFit = true },
            older = new("icons/back") { Anchor = Anchor.Left, X = 4, Zoom = 0.7f, OnClick = () => Move(1) },
            newer = new("icons/next") { Anchor = Anchor.Right, X = -4, Zoom = 0.7f, OnClick = () => Move(-1) },
        ];
        Refresh();
    }

    /// <summary>Raised when another month has been selected.</summary>
    public event Action? Changed;

    /// <summary>The selected month; null for the current one.</summary>
    public SeasonalHistory? Selected => index < 0 ? null : seasons[index];

    /// <summary>Selects the current month, and loads the past ones.</summary>
    public void Open()
    {
        index = -1;
        Refresh();
        LeaderboardManager.I.LoadHistory(Cloud.Leaderboards.Stars, callback: answer =>
        {
            if (!IsAlive || answer.Value is null || index >= 0) return;
            seasons = answer.Value;
            Refresh();
        });
    }

    protected override void OnCreate() => Scope.Every(1, Refresh);

    void Move(int step)
    {
        index += step;
        Refresh();
        Changed?.Invoke();
    }

    void Refresh()
    {
        (older.Active, newer.Active) = (index + 1 < seasons.Count, index >= 0);
        if (Selected is { } season)
        {
            name.Text = StarBoard.GetName(season.StartTime);
            return;
        }
        var now = FirebaseManager.Now;
        var left = StarBoard.GetEnd(now) - now;
        name.Text = left.Days > 0 ? $"This month: {left.Days}d {left.Hours}h left" : $"This month: {left:hh\\:mm\\:ss} left";
    }
}
