using Trillium.App;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;

namespace Trillium.SpecialWeek;

/// <summary>Popup with the map of a feast such as Christmas: a road with a chest for each day.</summary>
public sealed class StateSpecialWeek : PopUp
{
    const float PlayButtonY = 1786;

    readonly SpecialWeekMasterData week;
    readonly SpecialWeekUserData progress;
    readonly RoadMap road;
    readonly PushButton playButton;
    readonly HeartCounter heartCounter;
    readonly CoinCounter coinCounter;

    public StateSpecialWeek(SpecialWeekMasterData week)
    {
        this.week = week;
        progress = SpecialWeekManager.GetUserData(week);
        var art = week.Type.Art;
        Children =
        [
            road = new(week, progress, progress.Seen, Now),
            playButton = new("PLAY", Look.Honey)
            {
                Y = PlayButtonY, Size = new(540, 198), FontSize = 84, OnClick = Play,
                Decoration = art.ButtonDecoration, Children = [new RewardTarget()],
            },
            new Image(art.Ribbon)
            {
                Y = 124, Size = new(880, 240),
                Children =
                [
                    new Label(week.Type.DisplayName, art.TitleStyle(84)) { Anchor = Anchor.Center, Y = 4, Size = new(580, 120), ShrinksToFit = true },
                ],
            },
            new TimeLeftSign(() => TimeLeftText.Format(week.TimeLeft)) { Y = 246 },
            heartCounter = new HeartCounter { Position = new(-392, 246), Zoom = 0.86f, OnPlusClicked = ShowHearts },
            coinCounter = new() { Position = new(392, 246), Zoom = 0.86f, Active = !road.HasCompletedDay },
            new CloseButton { Position = new(474, 66), OnClick = Close },
        ];
        Refresh();
    }

    static DateTime Now => TimeServerManager.I.CurrentDateTime;

    bool IsCompleted => progress.CurrentLevel.Day >= SpecialWeekChest.All.Count;

    public override void OnEnter(bool isAnimated)
    {
        MusicManager.PlayMusic("WindingRoad", week.Type.Music);
        base.OnEnter(isAnimated);
        Scope.Every(0.5f, Refresh);
        if (IsCompleted) ITracking.I?.TrackEvent("Specialweek_complete");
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
        SpecialWeekManager.MarkProgressAsSeen(week);
        if (!road.HasCompletedDay) yield break;
        var chestPopUp = StateManager.I.Open(new StateSpecialWeekChest(week.Type.Art, progress.CurrentLevel.Day - 1));
        yield return Wait.Until(() => chestPopUp.IsClosing);
        // The coins in the chest were paid when the game was won. The counter appears now, to show them flying in.
        coinCounter.Active = true;
        yield return Wait.Until(() => !chestPopUp.IsAlive && chestPopUp.ClaimAnimation is not { IsRunning: true });
        yield return Wait.For(road.MoveToNextDay());
    }

    void Refresh()
    {
        road.Refresh(Now);
        var canPlay = week.IsOpening(Now) && !IsCompleted && SpecialWeekManager.IsNextLevelUnlocked(week);
        if (playButton.Interactable != canPlay) playButton.Interactable = canPlay;
        playButton.Text = canPlay ? "PLAY" : IsCompleted || !week.IsOpening(Now.Date.AddDays(1)) ? "FINISHED" : "TOMORROW";
    }

    void ShowHearts()
    {
        if (GameData.GetHeart() < GameData.MaximumHeart) StateManager.I.Open(new StateNoHearts());
        else Tooltip.Show(heartCounter, "All your hearts are ripe!");
    }

    void Play()
    {
        if (progress.CurrentProgressLevel == 0) ITracking.I?.TrackEvent("Specialweek_play");
        StateHome.I.Play(SpecialWeekGameModeController.I);
    }
}
