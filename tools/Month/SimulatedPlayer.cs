using System.Globalization;
using Trillium.Ads;
using Trillium.App;
using Trillium.Board;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Object3D;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Social;
using Trillium.SocialScreens;
using Trillium.Sync;

namespace Trillium.Tools;

/// <summary>Simulates an impatient player of the complete game. Records the rewards and expenses that the game should have stored.</summary>
sealed class SimulatedPlayer : IDisposable
{
    const float MaxWaitSeconds = 30;
    /// <summary>Maximum number of actions to win a level, or to synchronize.</summary>
    const int MaxActions = 4000;
    /// <summary>Levels between two starts of the game, if the number of levels for a day is given.</summary>
    const int LevelsPerVisit = 4;
    /// <summary>Changes within this time before a crash may not have been saved.</summary>
    static readonly TimeSpan maxSaveDelay = TimeSpan.FromSeconds(0.2);
    /// <summary>Maximum time from the start of a video to its reward.</summary>
    static readonly TimeSpan maxVideoDuration = TimeSpan.FromSeconds(1);

    readonly TemporaryFolder folder = new();
    readonly Window? window;
    readonly Painter painter = new();
    /// <summary>Begins in December, for Christmas. The time zone has only ten days of daylight saving time, so that a short simulation includes both
    /// changes of the clock.</summary>
    readonly ManualClock clock = new() { UtcNow = new(2026, 12, 1, 10, 0, 0, DateTimeKind.Utc), Zone = CreateTimeZone(12, 10, days: 10) };
    /// <summary>The cloud for both devices of the player, which use the same account.</summary>
    readonly CloudHost cloud;
    readonly DeviceKey key = new();
    string accountId = "";
    bool watchesWholeVideo = true, usesSecondDevice;
    /// <summary>Number of flowers that the level chest required at the last win. Once it is claimed, the game returns the number for the next
    /// chest.</summary>
    int levelChestTarget;
    DateTime videoStart;

    /// <summary>Time of the last tap in a won level, while the player continues directly to the next one; else null.</summary>
    double? lastWinningTap;

    /// <param name="window">Shows the game; null to run without a window.</param>
    public SimulatedPlayer(int seed = 7, Window? window = null)
    {
        this.window = window;
        World = new(clock);
        cloud = new(new SqliteDatabase(), time: new CorrectTime(World));
        Random = new(seed);
        Configuration = new(new(seed));
        MissionPass = new(this);
        Feasts = new(this);
        FreshGame.PrepareSettings(folder);
        Restart();
        Ledger = new(TrackedAmount.All());
    }

    /// <summary>Raised with the screen's name before each action, but not while synchronizing.</summary>
    public event Action<string>? ScreenReady;

    /// <summary>Raised before and after a frame is drawn.</summary>
    public event Action? Drawing, Drawn;

    /// <summary>Simulated playing time in seconds.</summary>
    public double Seconds { get; private set; }

    public Random Random { get; }
    public World World { get; }
    public Game Game { get; private set; } = null!;
    public InputSimulator Input { get; private set; } = null!;
    public Ledger Ledger { get; }

    /// <summary>First day of the current weekly challenge; null for none.</summary>
    public DateTime? ChallengeStart { get; private set; }

    /// <summary>Number of ladybirds that the weekly challenge requires; null if there is no challenge.</summary>
    int? requiredLadybirds;

    /// <summary>Whether the player prefers tiles with ladybirds this week.</summary>
    public bool PrefersLadybirds => ChallengeStart?.DayOfYear / 7 % 2 == 0;

    public ChangingConfiguration Configuration { get; }

    /// <summary>Describes today's errors of the network and the clock.</summary>
    public string SimulatedErrors { get; private set; } = "";

    public MissionPassTracker MissionPass { get; }

    public FeastTracker Feasts { get; }

    /// <summary>Wins in a row that count for the current race.</summary>
    public int RaceStreak { get; set; }

    public List<FinishedRace> Races { get; } = [];

    /// <summary>Seconds between the last tap in a won level and the next board, if the player neither went home nor watched a video.</summary>
    public List<double> SecondsToNextLevel { get; } = [];

    /// <summary>Number of times that each popup has opened.</summary>
    public Dictionary<string, int> PopUpCounts { get; } = [];

    public static int ParseAmount(string amount) => int.Parse(amount.Replace(",", ""), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture);

    static GameState TopScreen => StateManager.I.ShowingPopups.LastOrDefault() ?? StateManager.I.CurrentState!;

    /// <summary>Simulates a day on which the player wins some levels.</summary>
    /// <param name="levelCount">Number of levels to win. If null, the number is random, and the network or the clock may fail.</param>
    public void PlayDay(int? levelCount)
    {
        var evening = World.UtcNow.Date.AddHours(22);
        if (levelCount is null)
        {
            World.IsReachable = Random.Next(4) > 0;
            World.ClockError = Random.Next(4) > 0 ? default : TimeSpan.FromDays(Choose(-400, -8, 8, 40));
        }
        SimulatedErrors =
            $"{(World.IsReachable ? "" : "  no network")}{(World.ClockError == default ? "" : $"  clock {World.ClockError.Days:+0;-0} days")}";
        int[] winsPerVisit = levelCount is { } total
            ? [.. Enumerable.Repeat(0, total).Chunk(LevelsPerVisit).Select(visit => visit.Length)]
            : [.. Enumerable.Range(0, Random.Next(2, 5)).Select(_ => Random.Next(1, 6))];
        foreach (var visit in winsPerVisit)
        {
            Visit(visit);
            clock.Advance(TimeSpan.FromMinutes(Random.Next(30, 240)));
        }
        (World.IsReachable, World.ClockError) = (true, default);
        Restart();
        if (World.UtcNow < evening) clock.Advance(evening - World.UtcNow);
        if (TopScreen is not StateHome home) return;
        // Prevent popups from opening while new seasons begin.
        home.VisitScope.Cancel();
        Input.Wait(2);
        UpdateSeasons();
    }

    public void PlayTo(int lastLevel) => Visit(lastLevel - GameData.GetCurrentLevel());

    /// <summary>Saves a screenshot, when all pictures have been rendered.</summary>
    public void SaveScreenshot(string path)
    {
        Input.Wait(1);
        do StepAndDraw(0, new());
        while (!window!.IsArtReady);
        window.TakeScreenshot(path);
        StepAndDraw(0, new());
    }

    /// <summary>Advances the clock to the next morning, and may change the settings of the game meanwhile.</summary>
    public void Sleep(bool mayChangeSettings)
    {
        clock.Advance(World.UtcNow.Date.AddDays(1).AddHours(8) - World.UtcNow);
        if (mayChangeSettings) Configuration.ChangeSetting();
    }

    public T Choose<T>(params T[] choices) => choices[Random.Next(choices.Length)];

    public void Record(string name, int change, string source) => Ledger.Record(World.UtcNow, name, change, source);

    /// <summary>Records an increase of an amount, but not beyond its maximum.</summary>
    public void RecordUpTo(string name, int amount, int max, string source) => Record(name, Math.Min(amount, max - Ledger.GetExpected(name)), source);

    /// <summary>Records a reward if its amount is tracked.</summary>
    public void Record(RewardView reward, int factor, string source)
    {
        if (GetName(reward.Reward.Kind) is { } name) Record(name, factor * ParseAmount(reward.Text), source);
    }

    /// <summary>Records that a chest was opened. Only the required number is subtracted; the rest counts for the next chest.</summary>
    public void RecordOpenedChest(bool isStarChest) =>
        Record(isStarChest ? "stars" : "flowers", -(isStarChest ? Constant.StarsPerChest : levelChestTarget), "chest emptied");

    /// <summary>Returns the name under which the ledger tracks such rewards; null if it does not.</summary>
    public static string? GetName(RewardKind kind) =>
        kind == Rewards.I.Coins ? Stock.Coins.Name : BoosterType.AllBoosters.FirstOrDefault(booster => booster.Reward == kind)?.Title;

    /// <summary>Decides at random whether to watch the video that a button offers. May first start it and close it early, which must not pay a
    /// reward.</summary>
    public bool DecideOnVideo(GameState screen, string text)
    {
        if (!screen.FindAll<PushButton>().Any(button =>
            button is { IsActive: true, Interactable: true, Icon: "icons/video" } && button.Text == text)) return false;
        if (Random.Next(5) == 0) CancelVideo(screen, text);
        if (Random.Next(2) == 0) return false;
        videoStart = World.UtcNow;
        lastWinningTap = null;
        return true;
    }

    /// <summary>Starts a video and closes it before its end, which must not pay a reward.</summary>
    void CancelVideo(GameState screen, string text)
    {
        watchesWholeVideo = false;
        lastWinningTap = null;
        Tap(screen, text);
        watchesWholeVideo = true;
        Require(Input.WaitUntil(IsScreenReady, MaxWaitSeconds) && TopScreen == screen, $"{screen.Name} has closed after a cancelled video");
    }

    /// <summary>Taps a button twice, as impatient players do.</summary>
    public void Tap(GameState screen, string text)
    {
        var button = screen.FindAll<PushButton>().FirstOrDefault(button => button.IsActive && button.Text == text);
        Require(button is not null, $"{screen.Name} has no button \"{text}\"");
        Tap(button!);
    }

    public void Tap(PushButton button)
    {
        // The dark background of rewards may still be fading out, and cover the button.
        Require(Input.WaitUntil(() => Game.Pointers.HitTest(button.CanvasArea.Center) == button, timeoutSeconds: 0.5f),
            $"\"{button.Text}\" cannot be reached on {TopScreen.Name}");
        Input.Tap(button);
        Input.Tap(button);
        // The next tap is not part of this double click.
        Input.Wait(Pointers.MaxDoubleClickTime);
    }

    /// <summary>Starts the game and plays until this number of levels is won.</summary>
    void Visit(int levelCount)
    {
        Restart();
        var targetLevel = GameData.GetCurrentLevel() + levelCount;
        for (var actionCount = 0; GameData.GetCurrentLevel() < targetLevel; actionCount++)
        {
            Require(actionCount < MaxActions * levelCount, $"level {GameData.LevelNumber} never ends");
            Require(Input.WaitUntil(IsScreenReady, MaxWaitSeconds), $"the screen {TopScreen.Name} has accepted no input for {MaxWaitSeconds} s");
            var screen = TopScreen;
            ScreenReady?.Invoke(screen.Name);
            if (screen.Name == "Home") lastWinningTap = null;
            if (!IsScreenReady()) continue;
            var action = Array.Find(ScreenAction.All, action => action.ScreenName == screen.Name);
            if (action is null) Input.Wait(0.2f);
            else action.Act(this, screen);
            // Do not crash while a new piece is shown: the game has saved the piece, but the ledger records it only in the screen's action.
            if (TopScreen.Name != "NewPiece" && Random.Next(screen.Name == "Game" ? 150 : 25) == 0) Crash();
        }
    }

    bool IsScreenReady() => TopScreen.Name == "Game" || (TopScreen.IsInteractive && !StateManager.I.IsInputBlocked);

    /// <summary>The correct local date and time, even if the device's clock is wrong.</summary>
    DateTime LocalNow => TimeZoneInfo.ConvertTimeFromUtc(World.UtcNow, clock.Zone);

    /// <summary>Returns the first day of an event's season; null if there is none. Throws if a wrong clock has ended the previous season too
    /// early.</summary>
    public DateTime? GetSeasonStart(DefaultEventConfig? config, int season, DateTime? previousStart)
    {
        var start = config?.GetSeasonStartDate(season);
        var isValidStart = start == previousStart || config is null || previousStart is null || previousStart > LocalNow
            || config.GetSeason(LocalNow) == season;
        Require(isValidStart, "a wrong clock has changed the season");
        return start;
    }

    /// <summary>Updates the expected amounts if a new season has begun, or if the settings of the current one have changed.</summary>
    void UpdateSeasons()
    {
        MissionPass.UpdateSeason();
        var challenge = Features.I.Get<WeeklyChallengeGameEvent>();
        var (previousStart, start, previouslyRequired) =
            (ChallengeStart, GetSeasonStart(challenge.Config, challenge.SeasonNumber, ChallengeStart), requiredLadybirds);
        requiredLadybirds = challenge.Config?.TotalAnimals;
        if (previousStart == start && previouslyRequired == requiredLadybirds) return;
        ChallengeStart = start;
        if (start <= previousStart) Ledger.AcceptStored("ladybirds");
        else Record("ladybirds", -Ledger.GetExpected("ladybirds"), "new week");
    }

    /// <summary>Simulates a power failure, and starts the game again.</summary>
    public void Crash()
    {
        // The ledger records a video's reward before the video starts, so a crash during the video also loses entries since its start.
        var lostSince = World.UtcNow - videoStart < maxVideoDuration ? videoStart : World.UtcNow - maxSaveDelay;
        Storage.I.WaitForWrite();
        Game.Scope.Cancel();
        // Record the refund just before the time of the lost changes, because it is not one of them.
        Ledger.Record(lostSince.AddTicks(-1), Stock.Coins.Name, StartGame(), "refunds");
        Input.Wait();
        Ledger.RemoveLostEntries(lostSince);
        RaceStreak = Features.I.Get<TournamentGameEvent>().Progress.WinStreak;
        Feasts.OnCrashed();
        MissionPass.OnCrashed();
    }

    /// <summary>Continues on the player's other device, which gets the progress from the cloud.</summary>
    public void ChangeDevice()
    {
        Restart();
        Synchronize();
        usesSecondDevice = !usesSecondDevice;
        Restart();
        Synchronize();
        Restart();
    }

    public void Dispose()
    {
        // Finish saving before the folder is deleted.
        Game.RaisePaused(true);
        folder.Dispose();
    }

    /// <summary>Acts until the home screen is open and the account has the same progress as this device.</summary>
    void Synchronize()
    {
        for (var actionCount = 0; !TrySynchronize(); actionCount++)
        {
            Require(actionCount < MaxActions, "the progress does not reach the cloud");
            Require(Input.WaitUntil(IsScreenReady, MaxWaitSeconds), $"the screen {TopScreen.Name} has accepted no input for {MaxWaitSeconds} s");
            var screen = TopScreen;
            if (screen.Name != "Home") Array.Find(ScreenAction.All, action => action.ScreenName == screen.Name)?.Act(this, screen);
            Input.Wait(0.2f);
        }
    }

    bool TrySynchronize()
    {
        if (TopScreen.Name != "Home" || !IsScreenReady() || !LoginManager.IsLoggedIn || UserManager.I.CurrentUser is null) return false;
        accountId = SocialAccountData.UserID;
        var synchronization = Game.Scope.Run(CloudSave.IsEnabled ? CloudSave.I.Sync() : CloudSave.I.Share(_ => { }));
        Input.WaitUntil(() => !synchronization.IsRunning, MaxWaitSeconds);
        return AccountCopy.Read(UserManager.I.CurrentUser)?.Hash == DeviceGarden.Snapshot.Hash;
    }

    /// <summary>Closes the game if it is running, and starts it again.</summary>
    void Restart()
    {
        Game?.RaisePaused(true);
        Game?.Scope.Cancel();
        StartGame();
        Input.Wait();
    }

    /// <summary>Starts the game. Returns the coins that it refunds for a second chance in an interrupted 3D game.</summary>
    int StartGame()
    {
        (Game?.Get<ICloud>() as IDisposable)?.Dispose();
        Game = new() { Random = new(Random.Next()), Time = clock };
        Input = new(Game, (seconds, signals) =>
        {
            Seconds += seconds;
            clock.Advance(TimeSpan.FromSeconds(seconds));
            // Draw only every third frame, to save time.
            if (window is null || Game.Clock.Frame % 3 > 0) Game.Step(seconds, signals);
            else StepAndDraw(seconds, signals);
        });
        var options = new StartOptions { DataFolder = folder.Path, Player = usesSecondDevice ? "second" : "" };
        Game.Register(new GameRestart(() =>
        {
            StartGame();
            return Game;
        }));
        Program.RegisterAll(Game, options);
        Configuration.Register(Game);
        Game.Register<ICloud>(new LocalCloud(cloud, key));
        if (usesSecondDevice && GameData.GetCurrentLevel() == 0)
        {
            // On the second device, the player has tried the first level, signed in, and chosen the progress of the other device.
            GameData.SetLevel(1);
            LastLoginInfo.Saved = new(SignInType.Device, accountId);
            GardenChoice.Set(accountId, keepsLocal: false);
        }
        World.Register(Game);
        Game.Get<LocalAdNetwork>().SimulatedViewer = () => watchesWholeVideo;
        Game.Persistent.Add(new GameManager());
        InterstitialGate.I.Shown += _ => Record(Stock.Coins.Name, Constant.InterstitialAdCoins, "postcards");
        Features.I.Add(new LevelObserver(this));
        StateManager.I.PopUpOpened += name => PopUpCounts[name] = PopUpCounts.GetValueOrDefault(name) + 1;
        AutoLogin.Start();
        var refund = TableController.PaidCoins.Coins;
        FirstScreen.Show();
        return refund;
    }

    void StepAndDraw(double seconds, FrameInput signals)
    {
        Drawing?.Invoke();
        window!.Begin(painter);
        Game.Step(seconds, signals, painter);
        window.End();
        Drawn?.Invoke();
    }

    /// <summary>Creates a time zone with some days of daylight saving time.</summary>
    static TimeZoneInfo CreateTimeZone(int month, int day, int days)
    {
        static TimeZoneInfo.TransitionTime At(int month, int day) =>
            TimeZoneInfo.TransitionTime.CreateFixedDateRule(new(1, 1, 1, 3, 0, 0), month, day);
        var summer = TimeZoneInfo.AdjustmentRule.CreateAdjustmentRule(
            DateTime.MinValue.Date, DateTime.MaxValue.Date, TimeSpan.FromHours(1), At(month, day), At(month, day + days));
        return TimeZoneInfo.CreateCustomTimeZone("summer", TimeSpan.FromHours(1), null, null, null, [summer]);
    }

    static void Require(bool condition, string error)
    {
        if (!condition) throw new InvalidOperationException(error);
    }

    /// <summary>The cloud's clock, which is always correct.</summary>
    sealed class CorrectTime(World world) : TimeProvider
    {
        public override DateTimeOffset GetUtcNow() => new(world.UtcNow, TimeSpan.Zero);
    }

    /// <summary>Records the expected rewards of each level.</summary>
    sealed class LevelObserver(SimulatedPlayer player) : Feature
    {
        static readonly int[] raceStarsByStreak = [1, 2, 3, 5];

        /// <summary>Ladybirds found in the level. Those found during double collecting count twice.</summary>
        int ladybirds;

        public override void OnLevelStart(int level)
        {
            if (player.lastWinningTap is { } lastTap) player.SecondsToNextLevel.Add(player.Seconds - lastTap);
            player.lastWinningTap = null;
            player.UpdateSeasons();
            if (Gameplay.I.IsMainMode) CountLadybirds(GameController.I.Page.Guests);
        }

        public override void OnLevelEnd(LevelResult result)
        {
            var isStreakOver = result.Outcome is LevelOutcome.Lost or LevelOutcome.Left;
            if (isStreakOver || Features.I.Get<TournamentGameEvent>().Status != RaceStatus.Active) player.RaceStreak = 0;
            else if (result.IsWon && player.World.IsReachable)
                player.Record("race stars", raceStarsByStreak[Math.Min(player.RaceStreak++, 3)], "won");
            if (!result.IsWon) return;
            if (result.IsSideLevel) player.Feasts.OnWin();
            else player.lastWinningTap = player.Seconds;
            var challenge = Features.I.Get<WeeklyChallengeGameEvent>();
            player.RecordUpTo("ladybirds", result.IsSideLevel ? 0 : ladybirds, challenge.Config?.TotalAnimals ?? 0, "won");
            player.MissionPass.OnWin(result.Level);
            player.levelChestTarget = Constant.LevelsPerChest;
            player.Record("flowers", 1, "won");
            player.Record("stars", result.Stars, "won");
            if (result.Level >= 12) player.RecordUpTo("piggy bank", PiggyBankController.CoinsPerLevel, PiggyBankController.Capacity, "won");
        }

        void CountLadybirds(GuestCounter counter)
        {
            ladybirds = counter.Points;
            var found = counter.FoundCount;
            GameController.I.Level!.TileTaken += _ =>
            {
                ladybirds += (counter.FoundCount - found) * (WeeklyChallengeGameEvent.DoubleCollect.IsRunning ? 2 : 1);
                found = counter.FoundCount;
            };
        }
    }
}
