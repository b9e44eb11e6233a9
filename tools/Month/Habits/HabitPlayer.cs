using Trillium.App;
using Trillium.Board;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;
using Trillium.Social;
using Trillium.SocialScreens;

namespace Trillium.Tools;

/// <summary>Plays the complete game with a certain habit. To save time, each level is won after its first tile.</summary>
sealed class HabitPlayer : IDisposable
{
    /// <summary>High enough for all events, and for a team.</summary>
    const int FirstLevel = 30;

    const int MaxActionsPerVisit = 1000;
    const float MaxWaitSeconds = 30;

    /// <summary>Number of times that the player presses the preferred buttons of a popup. Afterwards they close it.</summary>
    const int MaxPresses = 4;

    /// <summary>Buttons that players like to press, the best first.</summary>
    static readonly string[] preferredTexts =
        ["Claim x2", "Get more", "Claim", "CLAIM", "FREE", "JOIN", "LET'S GO", "CONTINUE", "NEXT", "HOME", "OK", "GOT IT", "LATER"];

    readonly Habit habit;
    readonly ManualClock clock = new() { UtcNow = new(2026, 11, 20, 0, 0, 0, DateTimeKind.Utc) };
    readonly TemporaryFolder folder = new();
    readonly CloudHost cloud;
    readonly HabitDevice device;
    /// <summary>Whether the player has won a level since they were at home.</summary>
    bool hasWon;
    /// <summary>Number of buttons at the sides of the home screen that the player has pressed on this visit.</summary>
    int pressedButtonCount;
    /// <summary>The popup that the player answered last, and how often.</summary>
    (PopUp? PopUp, int Count) answers;

    public HabitPlayer(Habit habit)
    {
        this.habit = habit;
        cloud = new(new SqliteDatabase(), time: clock);
        var world = new World(clock) { IsReachable = habit.IsOnline, SecondsPerAnswer = habit.SecondsPerAnswer };
        device = new(habit, FirstLevel - 1, world, cloud, folder);
    }

    public HabitReport Report { get; } = new();

    static GameState TopScreen => StateManager.I.ShowingPopups.LastOrDefault(popUp => !popUp.IsClosing) ?? StateManager.I.CurrentState!;

    InputSimulator Input => device.Input;

    public void Play(int days)
    {
        var firstDay = clock.UtcNow;
        for (var day = 0; day < days; day++)
        {
            var start = firstDay.AddDays(day);
            if (!habit.IsDayOfPlay(start)) continue;
            start += habit.Start + day * habit.DelayPerDay;
            for (var visit = 0; visit < habit.VisitsPerDay; visit++, start += habit.TimeBetweenVisits)
            {
                if (clock.UtcNow < start) clock.Advance(start - clock.UtcNow);
                Visit();
            }
        }
    }

    public void Dispose()
    {
        device.Dispose();
        cloud.Dispose();
        folder.Dispose();
    }

    void Visit()
    {
        device.Do(() => { }, seconds: 0);
        // On later visits, the profile that names the team is not loaded yet.
        if (habit.FoundsTeam && GameData.GetCurrentLevel() < FirstLevel) FoundTeam();
        var lastLevel = GameData.GetCurrentLevel() + habit.LevelsPerVisit;
        pressedButtonCount = 0;
        for (var actionCount = 0; ; actionCount++)
        {
            if (actionCount == MaxActionsPerVisit || !Input.WaitUntil(IsScreenReady, MaxWaitSeconds))
                throw new InvalidOperationException($"The player cannot leave the screen {TopScreen.Name}");
            Report.Update();
            if (GameData.GetCurrentLevel() >= lastLevel && TryStop()) break;
            Act(wantsHome: habit.GoesHomeAfterLevel || (GameData.GetCurrentLevel() >= lastLevel && habit.LastScreen == LastScreen.Home));
            Input.Wait(0.3f);
        }
        if (habit.ClosesWindow) device.Close();
    }

    static bool IsScreenReady() => StateManager.I is { IsInputBlocked: false, IsBusy: false }
        && (TopScreen.Name != "Game" || GameController.I.Level is { IsBusy: false });

    /// <summary>Returns whether the player stops on this screen.</summary>
    bool TryStop()
    {
        switch (habit.LastScreen)
        {
            case LastScreen.Home: return TopScreen is StateHome && !WaitForPopUp();
            case LastScreen.Summary: return TopScreen is StateClear;
            default:
                if (TopScreen.Name != "Game") return false;
                TakeTile();
                return true;
        }
    }

    void Act(bool wantsHome)
    {
        switch (TopScreen)
        {
            case PopUp popUp:
                Answer(popUp);
                break;
            case StateHome home:
                ActAtHome(home);
                break;
            case { Name: "Game" } when wantsHome && hasWon && Gameplay.I.Mode.CanPause:
                Gameplay.I.ShowPausePanel();
                break;
            case { Name: "Game" }:
                TakeTile();
                Gameplay.I.OnWinLevel();
                hasWon = true;
                break;
            default:
                Input.Press(Key.Back);
                break;
        }
    }

    void TakeTile()
    {
        var level = GameController.I.Level!;
        level.Tap(level.FreeTiles.First());
        Input.Wait(0.5f);
    }

    void ActAtHome(StateHome home)
    {
        if (!home.Pages.IsAtHome)
        {
            Input.Tap(home.Pages.GetTab(TabType.Home));
            return;
        }
        if (WaitForPopUp()) return;
        hasWon = false;
        SideButton[] buttons = habit.OpensEverything ? [.. home.FindAll<SideButton>().Where(button => button.IsActive)] : [];
        Input.Tap(pressedButtonCount < buttons.Length ? buttons[pressedButtonCount++] : home.PlayButton);
    }

    bool WaitForPopUp() => Input.WaitUntil(() => StateManager.I.IsPopUpShowing, habit.SecondsAtHome);

    /// <summary>Presses the preferred button, or closes the popup. If neither has an effect, presses whatever there is.</summary>
    void Answer(PopUp popUp)
    {
        Report.OnSeen(popUp);
        answers = (popUp, popUp == answers.PopUp ? answers.Count + 1 : 0);
        PushButton[] buttons = [.. popUp.FindAll<PushButton>().Where(button => button is { IsActive: true, Interactable: true }
            && (habit.WatchesVideos || button.Icon != "icons/video") && device.Game.Pointers.HitTest(button.CanvasArea.Center) == button)];
        var preferred = popUp is StatePause ? buttons.First(button => button.Text == "HOME")
            : habit.ClosesPopUps || answers.Count >= MaxPresses ? null
            : preferredTexts.Select(text => Array.Find(buttons, button => button.Text == text)).FirstOrDefault(button => button is not null);
        if (preferred is not null) Input.Tap(preferred);
        else if (answers.Count % 2 == 0) Input.Press(Key.Back);
        else if (buttons.Length > 0) Input.Tap(buttons[0]);
        else Input.Tap(Canvas.DesignSize / 2);
    }

    void FoundTeam()
    {
        Stock.Coins.Set(2000);
        device.Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = "Ada", ["country"] = "SE" }), seconds: 1);
        device.Do(() => SocialGuildManager.I.CreateGuild(new()
        {
            ["name"] = "Roses", ["isPublic"] = true, ["badgeId"] = "1", ["levelRequire"] = "21",
        }), seconds: 4);
    }
}
