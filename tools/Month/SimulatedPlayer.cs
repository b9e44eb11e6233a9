using System.Globalization;
using Trillium.Ads;
using Trillium.App;
using Trillium.Board;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Social;
using Trillium.SocialScreens;

namespace Trillium.Tools;

/// <summary>Lives with the whole game as somebody does who sees the screen and taps what is there, each thing twice, and who closes it at any
/// moment. Writes down what the screens promise; throws when something cannot be reached.</summary>
sealed class SimulatedPlayer : IDisposable
{
    const float LongestWait = 30;
    const int MostActs = 4000;
    const int LevelsInAVisit = 4;
    /// <summary>What changed in the last moment before the game dies may not have reached the disk.</summary>
    static readonly TimeSpan unsaved = TimeSpan.FromSeconds(0.2);
    /// <summary>From the tap that begins a film to the reward for it.</summary>
    static readonly TimeSpan filmTime = TimeSpan.FromSeconds(1);

    readonly TemporaryFolder folder = new();
    readonly Window? window;
    readonly Painter painter = new();
    /// <summary>A month from the beginning of December leads over Christmas, and here over ten days of summer time.</summary>
    readonly HandClock clock = new() { Date = new(2026, 12, 1, 10, 0, 0, DateTimeKind.Utc), Zone = SummerFrom(12, 10, days: 10) };
    /// <summary>Both devices open the same account.</summary>
    readonly CloudHost cloud;
    readonly DeviceKey key = new();
    string account = "";
    bool isPatient = true, isAtSecondDevice;
    /// <summary>What the level chest asked for when a level was last won: a piece is booked before one sees it.</summary>
    int chestTarget;
    DateTime filmStart;

    /// <summary>The moment of the last tap of a won level, while the player hurries on to the next one.</summary>
    double? wonAt;

    /// <param name="window">Where one can look on.</param>
    public SimulatedPlayer(int seed = 7, Window? window = null)
    {
        this.window = window;
        World = new(clock);
        cloud = new(new SqliteDatabase(), time: new TrueTime(World));
        Random = new(seed);
        Owner = new(new(seed));
        Road = new(this);
        Feasts = new(this);
        Start();
        Ledger = new(Tally.All());
    }

    /// <summary>A screen stands and is about to be answered.</summary>
    public event Action<string>? Arrived;

    /// <summary>A frame of the window begins, and was drawn.</summary>
    public event Action? Drawing, Drawn;

    /// <summary>How long the game has been played, as the player sees it.</summary>
    public double Seconds { get; private set; }

    public Random Random { get; }
    public World World { get; }
    public Game Game { get; private set; } = null!;
    public Hand Hand { get; private set; } = null!;
    public Ledger Ledger { get; }

    /// <summary>On which day the present season of the weekly challenge has begun; null in none.</summary>
    public DateTime? Week { get; private set; }

    /// <summary>How many ladybirds it asks for.</summary>
    int? weekAsks;

    /// <summary>Every second week the player goes for the ladybirds.</summary>
    public bool LikesLadybirds => Week?.DayOfYear / 7 % 2 == 0;

    /// <summary>Who writes the settings.</summary>
    public GameOwner Owner { get; }

    /// <summary>What was wrong around the game today.</summary>
    public string Trouble { get; private set; } = "";

    /// <summary>What the player knows of the mission pass.</summary>
    public RoadDiary Road { get; }

    /// <summary>And of the weeks of feasts.</summary>
    public FeastDiary Feasts { get; }

    /// <summary>Levels won in a row in the present race.</summary>
    public int Streak { get; set; }

    /// <summary>The races that are over.</summary>
    public List<FinishedRace> Races { get; } = [];

    /// <summary>Seconds from the last tap of a won level to the next board, where the player neither went home nor watched a film.</summary>
    public List<double> WaysOn { get; } = [];

    /// <summary>How often each popup was met.</summary>
    public Dictionary<string, int> Met { get; } = [];

    public static int Read(string amount) => int.Parse(amount.Replace(" ", ""), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture);

    static GameState Top => StateManager.I.ShowingPopups.LastOrDefault() ?? StateManager.I.CurrentState!;

    /// <summary>Some visits, each of some levels, with hours between them; then the night. On some days the network fails or the clock is
    /// wrong.</summary>
    /// <param name="levels">Not as it comes, but so many levels each day, four in a visit, and without trouble.</param>
    public void LiveADay(int? levels)
    {
        var evening = World.Date.Date.AddHours(22);
        if (levels is null)
        {
            World.IsReachable = Random.Next(4) > 0;
            World.Error = Random.Next(4) > 0 ? default : TimeSpan.FromDays(OneOf(-400, -8, 8, 40));
        }
        Trouble = $"{(World.IsReachable ? "" : "  no network")}{(World.Error == default ? "" : $"  clock {World.Error.Days:+0;-0} days")}";
        int[] visits = levels is { } all
            ? [.. Enumerable.Repeat(0, all).Chunk(LevelsInAVisit).Select(visit => visit.Length)]
            : [.. Enumerable.Range(0, Random.Next(2, 5)).Select(_ => Random.Next(1, 6))];
        foreach (var visit in visits)
        {
            Visit(visit);
            clock.Pass(TimeSpan.FromMinutes(Random.Next(30, 240)));
        }
        (World.IsReachable, World.Error) = (true, default);
        Start();
        if (World.Date < evening) clock.Pass(evening - World.Date);
        if (Top is not StateHome home) return;
        // Nothing opens by itself while the seasons begin.
        home.Stay.Cancel();
        Hand.Wait(2);
        TurnPages();
    }

    public void PlayTo(int level) => Visit(level - GameData.GetCurrentLevel());

    /// <summary>Keeps a picture of what is on the screen, when all of it has come.</summary>
    public void Photograph(string path)
    {
        Hand.Wait(1);
        do Draw(0, new());
        while (!window!.IsArtReady);
        window.Screenshot(path);
        Draw(0, new());
    }

    /// <param name="isRestless">Whoever runs the game may change it meanwhile.</param>
    public void Sleep(bool isRestless)
    {
        clock.Pass(World.Date.Date.AddDays(1).AddHours(8) - World.Date);
        if (isRestless) Owner.ChangeMind(Today);
    }

    public T OneOf<T>(params T[] choices) => choices[Random.Next(choices.Length)];

    public void Note(string what, int change, string source) => Ledger.Note(World.Date, what, change, source);

    /// <summary>Into something that has only so much room.</summary>
    public void Fill(string what, int amount, int room, string source) => Note(what, Math.Min(amount, room - Ledger.Owed(what)), source);

    /// <summary>Minutes of a booster leave no number behind.</summary>
    public void Note(RewardView reward, int times, string source)
    {
        if (NameOf(reward.Reward.Kind) is { } what) Note(what, times * Read(reward.Text), source);
    }

    /// <summary>A chest was emptied: what it needs is gone, the rest lies in the next one.</summary>
    public void NoteEmptied(bool isStars) =>
        Note(isStars ? "stars" : "flowers", -(isStars ? Constant.StarChestRewardTime : chestTarget), "chest emptied");

    public static string? NameOf(RewardKind kind) =>
        kind == Rewards.I.Coins ? Stock.Coins.Name : BoosterType.AllBoosters.FirstOrDefault(booster => booster.Reward == kind)?.Title;

    /// <summary>Watches every second film that is offered.</summary>
    public bool LikesFilm(GameState screen, string word)
    {
        if (!screen.FindAll<PushButton>().Any(button =>
            button is { IsActive: true, Interactable: true, Icon: "icons/video" } && button.Text == word)) return false;
        if (Random.Next(5) == 0) LeaveFilm(screen, word);
        if (Random.Next(2) == 0) return false;
        filmStart = World.Date;
        wonAt = null;
        return true;
    }

    /// <summary>Begins a film and closes it before its end, for which nobody is owed anything.</summary>
    void LeaveFilm(GameState screen, string word)
    {
        isPatient = false;
        wonAt = null;
        Tap(screen, word);
        isPatient = true;
        Require(Hand.WaitUntil(IsOpen, LongestWait) && Top == screen, $"{screen.Name} is gone with a film that was left");
    }

    /// <summary>Twice in a breath, as impatient players do.</summary>
    public void Tap(GameState screen, string word)
    {
        var button = screen.FindAll<PushButton>().FirstOrDefault(button => button.IsActive && button.Text == word);
        Require(button is not null, $"{screen.Name} has no button \"{word}\"");
        Tap(button!);
    }

    public void Tap(PushButton button)
    {
        // Where gifts were shown their dark ground still fades.
        Require(Hand.WaitUntil(() => Game.Pointers.At(button.CanvasArea.Center) == button, atMost: 0.5f),
            $"\"{button.Text}\" cannot be reached on {Top.Name}");
        Hand.Tap(button);
        Hand.Tap(button);
        Hand.Wait(0.1f);
    }

    /// <summary>Plays until so many levels are won; what the last one brought is looked at in the next visit.</summary>
    void Visit(int levels)
    {
        Start();
        var last = GameData.GetCurrentLevel() + levels;
        for (var acts = 0; GameData.GetCurrentLevel() < last; acts++)
        {
            Require(acts < MostActs * levels, $"level {GameData.GetCurrentLevel() + 1} never ends");
            Require(Hand.WaitUntil(IsOpen, LongestWait), $"{Top.Name} never listens");
            var screen = Top;
            Arrived?.Invoke(screen.Name);
            if (screen.Name == "Home") wonAt = null;
            if (!IsOpen()) continue;
            var answer = Array.Find(Answer.All, answer => answer.Screen == screen.Name);
            if (answer is null) Hand.Wait(0.2f);
            else answer.Act(this, screen);
            // A piece is the player's before they see it: that moment has a death of its own.
            if (Top.Name != "NewPiece" && Random.Next(screen.Name == "Game" ? 150 : 25) == 0) Die();
        }
    }

    bool IsOpen() => Top.Name == "Game" || (Top.IsListening && !StateManager.I.IsShielded);

    /// <summary>The true date where the player is.</summary>
    DateTime Today => TimeZoneInfo.ConvertTimeFromUtc(World.Date, clock.Zone);

    /// <summary>On which day an event's season has begun. The former one may only have ended because it was over, unless a wrong clock had begun
    /// it.</summary>
    public DateTime? BeginOf(DefaultEventConfig? config, int season, DateTime? former)
    {
        var begin = config?.GetSeasonStartDate(season);
        var isOver = begin == former || config is null || former is null || former > Today || config.GetSeason(Today) == season;
        Require(isOver, "a wrong clock has changed the season");
        return begin;
    }

    /// <summary>A new season may have begun, or one that was made longer goes on, or other check points hold in it.</summary>
    void TurnPages()
    {
        Road.TurnPage();
        var week = Features.I.Get<WeeklyChallengeGameEvent>();
        var (former, begin, asked) = (Week, BeginOf(week.Config, week.Season, Week), weekAsks);
        weekAsks = week.Config?.Total;
        if (former == begin && asked == weekAsks) return;
        Week = begin;
        if (begin <= former) Ledger.Believe("ladybirds");
        else Note("ladybirds", -Ledger.Owed("ladybirds"), "new week");
    }

    /// <summary>The power fails, and comes back.</summary>
    public void Die()
    {
        // A film that breaks off brings nothing.
        var moment = World.Date - filmStart < filmTime ? filmStart : World.Date - unsaved;
        Storage.I.Finish();
        Game.Scope.Cancel();
        Open();
        Hand.Wait();
        Ledger.ForgetLost(moment);
        Streak = Features.I.Get<TournamentGameEvent>().Progress.WinStreak;
        Feasts.Recall();
        Road.Recall();
    }

    /// <summary>Goes on at the player's other device, to which the garden comes along through the cloud.</summary>
    public void ChangeDevice()
    {
        Start();
        Settle();
        isAtSecondDevice = !isAtSecondDevice;
        Start();
        Settle();
        Start();
    }

    public void Dispose()
    {
        // Saves what is still to be saved, which would else be written into a folder that is gone.
        Game.Pause(true);
        folder.Dispose();
    }

    /// <summary>Plays on until home is at rest and the account has the same garden as this device.</summary>
    void Settle()
    {
        for (var acts = 0; !IsSettled(); acts++)
        {
            Require(acts < MostActs, "the garden never gets to the cloud");
            Require(Hand.WaitUntil(IsOpen, LongestWait), $"{Top.Name} never listens");
            var screen = Top;
            if (screen.Name != "Home") Array.Find(Answer.All, answer => answer.Screen == screen.Name)?.Act(this, screen);
            Hand.Wait(0.2f);
        }
    }

    bool IsSettled()
    {
        if (Top.Name != "Home" || !IsOpen() || !LoginManager.IsLoggedIn || UserManager.I.CurrentUser is null) return false;
        account = SocialAccountData.UserID;
        var settling = Game.Scope.Run(CloudSave.IsKept ? CloudSave.I.Sync() : CloudSave.I.Share(_ => { }));
        Hand.WaitUntil(() => !settling.IsRunning, LongestWait);
        return CloudSave.GardenOf(UserManager.I.CurrentUser)?.Print == CloudSave.Here.Print;
    }

    /// <summary>Closes the game, if it runs, and opens it anew.</summary>
    void Start()
    {
        Game?.Pause(true);
        Game?.Scope.Cancel();
        Open();
        Hand.Wait();
    }

    void Open()
    {
        (Game?.Get<ICloud>() as IDisposable)?.Dispose();
        Game = new() { Random = new(Random.Next()), Time = clock };
        Hand = new(Game, (seconds, signals) =>
        {
            Seconds += seconds;
            clock.Pass(TimeSpan.FromSeconds(seconds));
            // For whoever looks on, every third frame will do.
            if (window is null || Game.Clock.Frame % 3 > 0) Game.Step(seconds, signals);
            else Draw(seconds, signals);
        });
        var options = new StartOptions { DataFolder = folder.Path, Player = isAtSecondDevice ? "second" : "" };
        Game.Register(new Renewal(() =>
        {
            Open();
            return Game;
        }));
        Program.RegisterAll(Game, options);
        Owner.TakeOver(Game);
        Game.Register<ICloud>(new LocalCloud(cloud, key));
        if (isAtSecondDevice && GameData.GetCurrentLevel() == 0)
        {
            // The player has looked at the first level there, has typed the code, and wants the garden of the other device.
            GameData.SetLevel(1);
            LastLoginInfo.Saved = new(SignInType.Device, account);
            CloudSave.Choose(account, bringsThis: false);
        }
        World.Surround(Game);
        Game.Get<LocalAdNetwork>().Viewer = () => isPatient;
        Game.Lasting.Add(new GameManager());
        InterstitialGate.I.Shown += _ => Note(Stock.Coins.Name, Constant.BonusCoinsInterAds, "postcards");
        Features.I.Add(new Witness(this));
        StateManager.I.PopUpOpened += name => Met[name] = Met.GetValueOrDefault(name) + 1;
        AutoLogin.Start();
        GameData.EnterSession();
        var isInLevel = GameData.BeginsInLevel;
        StateManager.I.Begin(isInLevel ? "Game" : "Home", enters: true);
        if (isInLevel) Gameplay.I.PlayGame("play_home", 0);
    }

    void Draw(double seconds, FrameInput signals)
    {
        Drawing?.Invoke();
        window!.Begin(painter);
        Game.Step(seconds, signals, painter);
        window.End();
        Drawn?.Invoke();
    }

    /// <summary>A summer of some days, after which the clock goes back.</summary>
    static TimeZoneInfo SummerFrom(int month, int day, int days)
    {
        static TimeZoneInfo.TransitionTime At(int month, int day) =>
            TimeZoneInfo.TransitionTime.CreateFixedDateRule(new(1, 1, 1, 3, 0, 0), month, day);
        var summer = TimeZoneInfo.AdjustmentRule.CreateAdjustmentRule(
            DateTime.MinValue.Date, DateTime.MaxValue.Date, TimeSpan.FromHours(1), At(month, day), At(month, day + days));
        return TimeZoneInfo.CreateCustomTimeZone("summer", TimeSpan.FromHours(1), null, null, null, [summer]);
    }

    static void Require(bool isSo, string otherwise)
    {
        if (!isSo) throw new InvalidOperationException(otherwise);
    }

    /// <summary>The cloud's clock is right, whatever the device thinks.</summary>
    sealed class TrueTime(World world) : TimeProvider
    {
        public override DateTimeOffset GetUtcNow() => new(world.Date, TimeSpan.Zero);
    }

    /// <summary>Sees how a level ends, and knows what a win is worth.</summary>
    sealed class Witness(SimulatedPlayer player) : Feature
    {
        static readonly int[] starsInARow = [1, 2, 3, 5];

        public override void OnLevelStart(int level)
        {
            if (player.wonAt is { } lastTap) player.WaysOn.Add(player.Seconds - lastTap);
            player.wonAt = null;
            player.TurnPages();
        }

        public override void OnLevelEnd(LevelResult result)
        {
            var isStreakOver = result.Outcome is LevelOutcome.Lost or LevelOutcome.Left;
            if (isStreakOver || Features.I.Get<TournamentGameEvent>().Status != RaceStatus.Active) player.Streak = 0;
            else if (result.IsWon && player.World.IsReachable) player.Note("race stars", starsInARow[Math.Min(player.Streak++, 3)], "won");
            if (!result.IsWon) return;
            if (result.IsBesideRoad) player.Feasts.OnWin();
            else player.wonAt = player.Seconds;
            var week = Features.I.Get<WeeklyChallengeGameEvent>();
            var ladybirds = result.IsBesideRoad ? 0 : GameController.I.Page.Guests.Found;
            if (WeeklyChallengeGameEvent.DoubleCollect.IsRunning) ladybirds *= 2;
            player.Fill("ladybirds", ladybirds, week.Config?.Total ?? 0, "won");
            player.Road.OnWin(result.Level);
            player.chestTarget = Constant.LevelChestRewardTime;
            player.Note("flowers", 1, "won");
            player.Note("stars", result.Stars, "won");
            if (result.Level >= 12) player.Fill("piggy bank", PiggyBankController.CoinsPerLevel, PiggyBankController.Capacity, "won");
        }
    }
}
