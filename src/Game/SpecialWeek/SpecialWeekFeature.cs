using Trillium.App;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Tracking;

namespace Trillium.SpecialWeek;

/// <summary>Adds the current feast, such as Christmas, to the home screen: a button, and a map that opens by itself.</summary>
public sealed class SpecialWeekFeature : Feature
{
    const string ButtonLocation = "button_clicked";

    /// <summary>Storage key of the time when the map was last shown.</summary>
    const string LastShownKey = "AutoShowSpecialWeek";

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

    public override HomeButton Button => new(() => new Icon((Week?.Type ?? SpecialWeekType.All[0]).Icon), "Feast", Open)
    {
        IconKey = () => Week?.Type.Icon,
        IsShown = () => Week is not null,
        Title = () => Week?.Type.DisplayName ?? "",
        IsLocked = () => Week is { } week && SpecialWeekManager.IsNotEnoughLevel(week),
        Text = () => Week is not { } week ? "" : SpecialWeekManager.IsNotEnoughLevel(week) ? $"Level {week.RequiredLevel}"
            : TimeLeftText.Format(week.TimeLeft),
        BadgeCount = () => Week is { } week && !SpecialWeekManager.IsNotEnoughLevel(week) && SpecialWeekManager.IsNextLevelUnlocked(week) ? 1 : 0,
    };

    public override IEnumerable<HomeStep> HomeSteps => [new(HomeStepKind.PendingRewards, ShowWonChest), new(HomeStepKind.SpecialWeek, OpenIfDue)];

    /// <summary>The coins in a chest are paid when its last game is won, but the map shows them later.</summary>
    public override int CoinsToShow => SpecialWeekManager.I.WeekWithUnseenChest is { } week
        ? SpecialWeekChest.GetRewards(SpecialWeekManager.GetUserData(week).CurrentLevel.Day - 1)
            .Where(reward => reward.Kind == Rewards.I.Coins).Sum(reward => reward.Quantity)
        : 0;

    public override Box? GiveUpCost => Gameplay.I.Mode is SpecialWeekGameModeController { IsHeartAtStake: true }
        ? new Row
        {
            IsVertical = true, Gap = 16,
            Children = [new Image("hearts/counter") { Size = new(210, 210) }, new Label("You will lose a heart!", Look.Text) { AutoSize = true }],
        }
        : null;

    static SpecialWeekMasterData? Week => SpecialWeekManager.I.MasterData;

    public override void OnHomeOpened(int visit)
    {
        // Every other way out of a game has taken its heart before. Players may expect that it continues, as ordinary levels do.
        if (SpecialWeekGameModeController.TakeHeartAtStake())
            Toast.Show("Trillium was closed during a feast's game.\nThat has cost a heart.");
        // The map is large, so render it in advance.
        if (Week is { } week && !SpecialWeekManager.IsNotEnoughLevel(week)) Game.Current.Find<Window>()?.Preload(week.Type.Art.MapPictures);
    }

    /// <summary>Opens the map of a feast in which the player has won a chest, even if the feast has ended.</summary>
    IEnumerator<Wait>? ShowWonChest() =>
        SpecialWeekManager.I.WeekWithUnseenChest is { } week ? HomeStep.WaitUntilClosed(Show(week, location: null)) : null;

    /// <summary>Opens the feast's map automatically, at most once a day.</summary>
    IEnumerator<Wait>? OpenIfDue() => Week is { } week && !SpecialWeekManager.IsNotEnoughLevel(week) && SpecialWeekManager.IsNextLevelUnlocked(week)
        && TimeServerManager.Throttle.IsNewDay(LastShownKey) ? HomeStep.WaitUntilClosed(Show(week, "auto_show")) : null;

    void Open()
    {
        if (Week is not { } week) return;
        if (!SpecialWeekManager.IsNotEnoughLevel(week))
        {
            Show(week, ButtonLocation);
            return;
        }
        Toast.Show($"Unlock at Level {week.RequiredLevel}");
        Report("not_enough_level", ButtonLocation);
    }

    /// <param name="location">How the player got to the map, for the analytics event. Null to send no event.</param>
    StateSpecialWeek Show(SpecialWeekMasterData week, string? location)
    {
        if (location is not null) Report("map", location);
        if (week == Week) TimeServerManager.Throttle.RecordNow(LastShownKey);
        var map = new StateSpecialWeek(week);
        StateManager.I.Open(map);
        return map;
    }

    static void Report(string screen, string location) =>
        ITracking.I?.TrackEvent("Specialweek_view", ("screen_name", screen), ("location", location));
}
