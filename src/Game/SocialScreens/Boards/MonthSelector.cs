using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Selects a month of the ranking by stars.</summary>
sealed class MonthSelector : Box
{
    readonly Label caption;
    readonly RoundButton olderButton, newerButton;
    IReadOnlyList<SeasonalHistory> pastMonths = [];
    /// <summary>Index in <see cref="pastMonths"/>; -1 for the current month.</summary>
    int selectedIndex = -1;

    public MonthSelector() : base("season")
    {
        Size = new(560, 70);
        Children =
        [
            new Skin("kit/hint"),
            caption = new("", Look.LightText with { Size = 32 }) { Anchor = Anchor.Center, Size = new(380, 50), ShrinksToFit = true },
            olderButton = new("icons/back") { Anchor = Anchor.Left, X = 4, Zoom = 0.7f, OnClick = () => Move(1) },
            newerButton = new("icons/next") { Anchor = Anchor.Right, X = -4, Zoom = 0.7f, OnClick = () => Move(-1) },
        ];
        Refresh();
    }

    /// <summary>Raised when the player has selected another month.</summary>
    public event Action? Changed;

    /// <summary>The selected month; null for the current one.</summary>
    public SeasonalHistory? Selected => selectedIndex < 0 ? null : pastMonths[selectedIndex];

    /// <summary>Selects the current month.</summary>
    public void Reset()
    {
        selectedIndex = -1;
        Refresh();
    }

    /// <summary>Loads the past months again, unless one of them is selected.</summary>
    public void Load()
    {
        if (selectedIndex >= 0) return;
        LeaderboardManager.I.LoadHistory(Cloud.Leaderboards.Stars, callback: answer =>
        {
            if (!IsAlive || answer.Value is null || selectedIndex >= 0) return;
            pastMonths = answer.Value;
            Refresh();
        });
    }

    protected override void OnCreate() => Scope.Every(1, Refresh);

    void Move(int step)
    {
        selectedIndex += step;
        Refresh();
        Changed?.Invoke();
    }

    void Refresh()
    {
        (olderButton.Active, newerButton.Active) = (selectedIndex + 1 < pastMonths.Count, selectedIndex >= 0);
        if (Selected is { } month)
        {
            caption.Text = StarBoard.GetName(month.StartTime);
            return;
        }
        var now = FirebaseManager.Now;
        var timeLeft = StarBoard.GetSeasonEnd(now) - now;
        // Name the month: where the player lives, the next one may have begun.
        caption.Text = $"{StarBoard.GetName(now)}: "
            + (timeLeft.Days > 0 ? $"{timeLeft.Days}d {timeLeft.Hours}h left" : $"{timeLeft:hh\\:mm\\:ss} left");
    }
}
