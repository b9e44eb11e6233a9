using Trillium.App;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;

namespace Trillium.SpecialWeek;

/// <summary>The map of a feast: a road with a chest for each day, and the button that starts the next game.</summary>
public sealed class StateSpecialWeek : PopUp
{
    const float PlayY = 1786;

    readonly SpecialWeekMasterData week;
    readonly SpecialWeekUserData data;
    readonly RoadMap road;
    readonly PushButton play;
    readonly HeartCounter hearts;
    readonly CoinCounter coins;

    public StateSpecialWeek(SpecialWeekMasterData week)
    {
        this.week = week;
        data = SpecialWeekManager.GetUserData(week);
        var art = week.Type.Art;
        Children =
        [
            road = new(week, data, SpecialWeekManager.I.MarkMapAsSeen(week), Now),
            new Image(art.Bank) { Anchor = Anchor.Bottom, Pivot = new(0.5f, 1) },
            play = new("PLAY", Look.Honey)
            {
                Y = PlayY, Size = new(540, 198), FontSize = 84, OnClick = Play, Decoration = art.Trim, Children = [new RewardTarget()],
            },
            new Image(art.Ribbon)
            {
                Y = 124, Size = new(880, 240),
                Children =
                [
                    new Label(week.Type.DisplayName, art.TitleStyle(84)) { Anchor = Anchor.Center, Y = 4, Size = new(580, 120), ShrinksToFit = true },
                ],
            },
            new TimeLeftSign(() => TimeLeftText.Format(week.GetTimeLeft(Now))) { Y = 246 },
            hearts = new HeartCounter { Position = new(-392, 246), Zoom = 0.86f, OnPlus = ShowHearts },
            coins = new() { Position = new(392, 246), Zoom = 0.86f, Active = !road.HasCompletedDay },
            new CloseButton { Position = new(474, 66), OnClick = Close },
        ];
        Refresh();
    }

    static DateTime Now => TimeServerManager.I.CurrentDateTime;

    bool IsOver => data.CurrentLevel.Day >= SpecialWeekChest.All.Count;

    public override void OnEnter(bool isAnimated)
    {
        MusicManager.PlayMusicAt("WindingRoad", week.Type.Music);
        base.OnEnter(isAnimated);
        Scope.Every(0.5f, Refresh);
        if (IsOver) ITracking.I?.TrackEvent("Specialweek_complete");
        Run(ShowProgress());
    }

    public override void OnExit(bool isAnimated)
    {
        MusicManager.PlayMusicAtHome();
        base.OnExit(isAnimated);
    }

    /// <summary>Animates the progress since the player last saw the map.</summary>
    IEnumerator<Wait> ShowProgress()
    {
        using (StateManager.I.EnableShield()) yield return Wait.For(road.ShowNewMarks());
        if (!road.HasCompletedDay) yield break;
        var chest = StateManager.I.Open(new StateSpecialWeekChest(week.Type.Art, data.CurrentLevel.Day - 1));
        yield return Wait.Until(() => chest.IsClosing);
        // The coins in the chest were paid when the game was won. The counter appears now, to show them flying in.
        coins.Active = true;
        yield return Wait.Until(() => !chest.IsAlive && chest.Flight is not { IsRunning: true });
        yield return Wait.For(road.MoveToNextDay());
    }

    void Refresh()
    {
        road.Refresh(Now);
        var isOpen = week.IsOpening(Now) && !IsOver && SpecialWeekManager.IsNextLevelUnlocked(week);
        if (play.Interactable != isOpen) play.Interactable = isOpen;
        play.Text = isOpen ? "PLAY" : IsOver || !week.IsOpening(Now) ? "FINISHED" : "TOMORROW";
    }

    void ShowHearts()
    {
        if (GameData.GetHeart() < GameData.MaximumHeart) StateManager.I.Open(new StateNoHearts());
        else Tooltip.Show(hearts, "All your hearts are ripe!");
    }

    void Play()
    {
        if (data.CurrentProgressLevel == 0) ITracking.I?.TrackEvent("Specialweek_play");
        StateHome.I.Play(SpecialWeekGameModeController.I);
    }
}
