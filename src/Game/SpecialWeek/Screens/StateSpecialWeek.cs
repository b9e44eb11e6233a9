using System.Numerics;
using Trillium.App;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;

namespace Trillium.SpecialWeek;

/// <summary>The map of a feast: a road with a chest for each day, and the way into the next game.</summary>
public sealed class StateSpecialWeek : PopUp
{
    const float PlayHeight = 1786;

    readonly SpecialWeekMasterData week;
    readonly SpecialWeekUserData data;
    readonly DayStop[] stops;
    readonly PushButton play;
    readonly Box tomorrow;
    readonly Label countdown;

    public StateSpecialWeek(SpecialWeekMasterData week)
    {
        this.week = week;
        data = SpecialWeekManager.GetUserData(week);
        var art = week.Type.Art;
        var places = RoadLights.Stops;
        var (present, won) = data.CurrentLevel;
        var unlocked = week.HighestLevelUnlockedToDay(Now) / SpecialWeekMasterData.GamesPerLevel;
        stops = [.. places.Select((place, day) => new DayStop(
            art, day, day < present ? SpecialWeekMasterData.GamesPerLevel : day == present ? won : 0, isOpen: day <= unlocked, isPresent: day == present && day <= unlocked)
        {
            Anchor = Anchor.TopLeft, Position = place,
        })];
        var next = Math.Min(present, places.Length - 1);
        Children =
        [
            new Image(art.Map) { Anchor = Anchor.Fill, Size = default, IsOpaque = true },
            new RoadLights(art, Math.Min(present, unlocked) + 1),
            // The nearer ones stand before those further up the road.
            .. stops.Where(stop => stop != stops[next]).OrderBy(stop => stop.Y),
            new Image("race/start/rabbit") { Anchor = Anchor.TopLeft, Position = BesideChest(places[next]), Size = new(185, 228) },
            stops[next],
            tomorrow = new Image("holiday/tomorrow")
            {
                Anchor = Anchor.TopLeft, Position = BelowChest(places[Math.Min(unlocked + 1, places.Length - 1)]),
                Children = [countdown = new("", Look.Tag with { Size = 32, Top = art.Ink }) { Anchor = Anchor.Fill, Size = new(-16, 0), Shrinks = true }],
            },
            new Image(art.Bank) { Anchor = Anchor.Bottom, Pivot = new(0.5f, 1) },
            play = new("PLAY", Look.Honey) { Y = PlayHeight, Size = new(540, 198), LetterSize = 84, OnClick = Play, Trim = art.Trim },
            new Image(art.Ribbon)
            {
                Y = 124, Size = new(880, 240),
                Children = [new Label(week.Type.DisplayName, art.TitleStyle(84)) { Anchor = Anchor.Center, Y = 4, Size = new(580, 120), Shrinks = true }],
            },
            new TimeLeftSign(() => TimeLeftText.Write(week.GetTimeLeft(Now))) { Y = 246 },
            new HeartCounter { Position = new(-392, 246), Zoom = 0.86f, OnPlus = AskForHearts },
            new CloseButton { Position = new(474, 66), OnClick = Close },
        ];
        Refresh();
    }

    static DateTime Now => TimeServerManager.I.CurrentDateTime;

    bool IsOver => data.CurrentLevel.Day >= stops.Length;

    public override void OnEnter(bool isAnimated)
    {
        MusicManager.PlayMusicAt("WindingRoad", week.Type.Music);
        base.OnEnter(isAnimated);
        Scope.Every(0.5f, Refresh);
        if (play.Interactable) Scope.Every(2.4f, () => stops[data.CurrentLevel.Day].Marks[data.CurrentLevel.Game].Punch(0.25f, 0.8f, 4));
        if (SpecialWeekManager.I.ChestToShow is not { } chest) return;
        SpecialWeekManager.I.ChestToShow = null;
        StateManager.I.Open(new StateSpecialWeekChest(week.Type.Art, chest));
    }

    public override void OnExit(bool isAnimated)
    {
        MusicManager.PlayMusicAtHome();
        base.OnExit(isAnimated);
    }

    /// <summary>At midnight the next day opens under the player's eyes.</summary>
    void Refresh()
    {
        var isOpen = week.IsOpening(Now) && !IsOver && SpecialWeekManager.IsNextLevelUnlocked(week);
        if (play.Interactable != isOpen) play.Interactable = isOpen;
        play.Text = isOpen ? "PLAY" : IsOver || !week.IsOpening(Now) ? "FINISHED" : "TOMORROW";
        var left = Now.Date.AddDays(1) - Now;
        countdown.Text = left.TotalHours >= 1 ? $"in {(int)left.TotalHours} h" : $"{Math.Max(1, (int)left.TotalMinutes)} min";
        tomorrow.Active = week.HighestLevelUnlockedToDay(Now) < stops.Length * SpecialWeekMasterData.GamesPerLevel - 1;
    }

    /// <summary>Towards the middle of the map.</summary>
    static Vector2 BesideChest(Vector2 chest) => chest + new Vector2(chest.X < 540 ? 206 : -188, -114);

    /// <summary>Above it where the bank in front leaves no room.</summary>
    static Vector2 BelowChest(Vector2 chest) => chest + new Vector2(9, chest.Y > 1560 ? -156 : 94);

    static void AskForHearts()
    {
        if (GameData.GetHeart() < GameData.MaximumHeart) StateManager.I.Open(new StateNoHearts());
    }

    static void Play() => StateHome.I.Play(SpecialWeekGameModeController.I);
}
