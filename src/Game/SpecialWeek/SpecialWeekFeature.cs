using Trillium.App;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Tracking;

namespace Trillium.SpecialWeek;

/// <summary>The week of a feast as home sees it.</summary>
public sealed class SpecialWeekFeature : Feature
{
    const string ByButton = "button_clicked";

    /// <summary>The day on which the map was last seen.</summary>
    const string Seen = "AutoShowSpecialWeek";

    public SpecialWeekFeature() => DeveloperPanel.I?.Add("Feast", () =>
        $"{GameData.GetHeart()} hearts, last game: {TrackingManager.LastPlayedGame().Mode}",
    [
        ("WIN", () =>
        {
            if (Week is { } week && SpecialWeekManager.IsNextLevelUnlocked(week)) SpecialWeekManager.I.OnClear(week);
        }),
        ("-1", () => GameData.IncreaseHeart(-1)), ("+1", () => GameData.IncreaseHeart(1)),
        ("1 HOUR", () => GameData.IncreaseUnlimitHeartTime(TimeSpan.FromHours(1))),
    ]);

    public override HomeDoor Door => new(() => new SpecialWeekIcon(), "Feast", Open)
    {
        IsShown = () => Week is not null,
        IsLocked = () => Week is { } week && SpecialWeekManager.IsNotEnoughLevel(week),
        Text = () => Week is not { } week ? "" : SpecialWeekManager.IsNotEnoughLevel(week) ? $"Level {week.RequiredLevel}"
            : TimeLeftText.Write(week.GetTimeLeft(TimeServerManager.I.CurrentDateTime)),
        News = () => Week is { } week && !SpecialWeekManager.IsNotEnoughLevel(week) && SpecialWeekManager.IsNextLevelUnlocked(week) ? 1 : 0,
    };

    public override IEnumerable<HomeStep> Steps => [new(HomeMoment.SpecialWeek, OpenIfDue)];

    static SpecialWeekMasterData? Week => SpecialWeekManager.I.MasterData;

    public override void OnHome(int visit)
    {
        SpecialWeekGameModeController.PayHeart();
        // The map is large: it is drawn before anybody asks for it.
        if (Week is { } week && !SpecialWeekManager.IsNotEnoughLevel(week)) Game.Current.Find<Window>()?.Prepare(week.Type.Art.Scenery);
    }

    /// <summary>By itself the map opens once a day, if there is something to play, and when a chest was won on it.</summary>
    IEnumerator<Wait>? OpenIfDue()
    {
        // A week may end while its last game is played, and the chest is still to be seen.
        if (SpecialWeekGameModeController.I.Week is { } played && SpecialWeekManager.I.HasChestToShow(played))
            return HomeStep.UntilClosed(Show(played, location: null));
        return Week is { } week && !SpecialWeekManager.IsNotEnoughLevel(week) && SpecialWeekManager.IsNextLevelUnlocked(week)
            && TimeServerManager.Throttle.IsNewDay(Seen) ? HomeStep.UntilClosed(Show(week, "auto_show")) : null;
    }

    void Open()
    {
        if (Week is not { } week) return;
        if (!SpecialWeekManager.IsNotEnoughLevel(week))
        {
            Show(week, ByButton);
            return;
        }
        Hint.Show($"Unlock at Level {week.RequiredLevel}");
        Report("not_enough_level", ByButton);
    }

    /// <param name="location">What has led there; null for a game of the week, which is reported itself.</param>
    StateSpecialWeek Show(SpecialWeekMasterData week, string? location)
    {
        if (location is not null) Report("map", location);
        TimeServerManager.Throttle.Mark(Seen);
        var map = new StateSpecialWeek(week);
        StateManager.I.Open(map);
        return map;
    }

    static void Report(string screen, string location) =>
        ITracking.I?.TrackEvent("Specialweek_view", ("screen_name", screen), ("location", location));
}
