using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Stands on the bench: which month is shown, how long it lasts, and the ways to those that are over.</summary>
sealed class SeasonSign : Box
{
    readonly Label name;
    readonly RoundButton older, newer;
    IReadOnlyList<SeasonalHistory> seasons = [];
    /// <summary>The place among those that are over, the latest first; below 0 for the present one.</summary>
    int index = -1;

    public SeasonSign() : base("season")
    {
        Size = new(560, 70);
        Children =
        [
            new Skin("kit/hint"),
            name = new("", Look.LightText with { Size = 32 }) { Anchor = Anchor.Center, Size = new(380, 50), Shrinks = true },
            older = new("icons/back") { Anchor = Anchor.Left, X = 4, Zoom = 0.7f, OnClick = () => Go(1) },
            newer = new("icons/next") { Anchor = Anchor.Right, X = -4, Zoom = 0.7f, OnClick = () => Go(-1) },
        ];
        Refresh();
    }

    /// <summary>Another month is to be shown.</summary>
    public event Action? Changed;

    /// <summary>Null while it is the present one.</summary>
    public SeasonalHistory? Shown => index < 0 ? null : seasons[index];

    /// <summary>Goes back to the present month, and looks which ones are over.</summary>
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

    void Go(int way)
    {
        index += way;
        Refresh();
        Changed?.Invoke();
    }

    void Refresh()
    {
        (older.Active, newer.Active) = (index + 1 < seasons.Count, index >= 0);
        if (Shown is { } season)
        {
            name.Text = StarBoard.NameOf(season.StartTime);
            return;
        }
        var now = FirebaseManager.Now;
        var left = StarBoard.End(now) - now;
        name.Text = left.Days > 0 ? $"This month: {left.Days}d {left.Hours}h left" : $"This month: {left:hh\\:mm\\:ss} left";
    }
}
