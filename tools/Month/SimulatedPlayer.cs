using System.Globalization;
using Trillium.Ads;
using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;

namespace Trillium.Tools;

/// <summary>Lives with the whole game as somebody does who sees the screen and taps what is there, each thing twice, and who closes it at any
/// moment. Writes down what the screens promise; throws when something cannot be reached.</summary>
sealed class SimulatedPlayer
{
    const float LongestWait = 30;
    const int MostActs = 4000;
    /// <summary>What changed in the last moment before the game dies may not have reached the disk.</summary>
    static readonly TimeSpan unsaved = TimeSpan.FromSeconds(0.2);

    readonly string folder;
    readonly HandClock clock = new();
    int levelsWanted;

    public SimulatedPlayer(string folder, int seed)
    {
        this.folder = folder;
        Random = new(seed);
        Start();
        Ledger = new(Tally.All());
    }

    public Random Random { get; }
    public Game Game { get; private set; } = null!;
    public Hand Hand { get; private set; } = null!;
    public Ledger Ledger { get; }

    /// <summary>How often each popup was met.</summary>
    public Dictionary<string, int> Met { get; } = [];

    /// <summary>The player has played as much as they wanted to.</summary>
    public bool HasEnough => GameData.GetCurrentLevel() >= levelsWanted;

    public static int Read(string amount) => int.Parse(amount.Replace(" ", ""), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture);

    static GameState Top => StateManager.I.ShowingPopups.LastOrDefault() ?? StateManager.I.CurrentState!;

    /// <summary>Some visits, each of some levels, with hours between them; then the night.</summary>
    public void LiveADay()
    {
        var evening = clock.Date.Date.AddHours(22);
        for (var visits = Random.Next(2, 5); visits > 0; visits--)
        {
            Visit(Random.Next(1, 6));
            clock.Pass(TimeSpan.FromMinutes(Random.Next(30, 240)));
        }
        Start();
        if (clock.Date < evening) clock.Pass(evening - clock.Date);
    }

    public void Sleep() => clock.Pass(clock.Date.Date.AddDays(1).AddHours(8) - clock.Date);

    /// <summary>The game is closed, as with the window's cross.</summary>
    public void Leave() => levelsWanted = 0;

    public T OneOf<T>(params T[] choices) => choices[Random.Next(choices.Length)];

    public void Note(string what, int change, string source) => Ledger.Note(clock.Date, what, change, source);

    /// <summary>Into something that has only so much room.</summary>
    public void Fill(string what, int amount, int room, string source) => Note(what, Math.Min(amount, room - Ledger.Owed(what)), source);

    /// <summary>Minutes of a booster leave no number behind.</summary>
    public void Note(RewardView reward, int times, string source)
    {
        if (NameOf(reward.Reward.Kind) is { } what) Note(what, times * Read(reward.Text), source);
    }

    public static string? NameOf(RewardKind kind) =>
        kind == Rewards.I.Coins ? Stock.Coins.Name : BoosterType.AllBoosters.FirstOrDefault(booster => booster.Reward == kind)?.Title;

    /// <summary>Watches every second film that is offered.</summary>
    public bool LikesFilm(GameState screen, string word) =>
        screen.FindAll<PushButton>().Any(button =>
            button is { IsActive: true, Interactable: true, Icon: "icons/video" } && button.Text == word) && Random.Next(2) == 0;

    /// <summary>Twice in a breath, as impatient players do.</summary>
    public void Tap(GameState screen, string word)
    {
        var button = screen.FindAll<PushButton>().FirstOrDefault(button => button.IsActive && button.Text == word);
        Require(button is not null, $"{screen.Name} has no button \"{word}\"");
        Tap(button!);
    }

    public void Tap(PushButton button)
    {
        Require(Game.Pointers.At(button.CanvasArea.Center) == button, $"\"{button.Text}\" cannot be reached on {Top.Name}");
        Hand.Tap(button);
        Hand.Tap(button);
        Hand.Wait(0.1f);
    }

    /// <summary>Plays until so many levels are won, or the game was left.</summary>
    void Visit(int levels)
    {
        Start();
        levelsWanted = GameData.GetCurrentLevel() + levels;
        for (var acts = 0; levelsWanted > 0; acts++)
        {
            Require(acts < MostActs * levels, $"level {GameData.GetCurrentLevel() + 1} never ends");
            Require(Hand.WaitUntil(IsOpen, LongestWait), $"{Top.Name} never listens");
            var screen = Top;
            var answer = Array.Find(Answer.All, answer => answer.Screen == screen.Name);
            if (answer is null) Hand.Wait(0.2f);
            else answer.Act(this, screen);
            if (Random.Next(screen.Name == "Game" ? 2000 : 25) == 0) Die();
        }
    }

    bool IsOpen() => Top.Name == "Game" || (Top.IsListening && !StateManager.I.IsShielded);

    /// <summary>The power fails, and comes back.</summary>
    void Die()
    {
        var moment = clock.Date - unsaved;
        Storage.I.Finish();
        Game.Scope.Cancel();
        Open();
        Ledger.ForgetLost(moment);
    }

    /// <summary>Closes the game, if it runs, and opens it anew.</summary>
    void Start()
    {
        Game?.Pause(true);
        Game?.Scope.Cancel();
        Open();
    }

    void Open()
    {
        Game = new() { Random = new(Random.Next()), Time = clock };
        Hand = new(Game, (seconds, signals) =>
        {
            clock.Pass(TimeSpan.FromSeconds(seconds));
            Game.Step(seconds, signals);
        });
        Program.Register(Game, new StartOptions { DataFolder = folder });
        Game.Get<GardenAds>().Viewer = () => true;
        FirebaseRemoteConfigMgr.Fetch();
        InterstitialGate.I.Shown += _ => Note(Stock.Coins.Name, Constant.BonusCoinsInterAds, "postcards");
        Features.I.Add(new Witness(this));
        StateManager.I.PopUpOpened += name => Met[name] = Met.GetValueOrDefault(name) + 1;
        GameData.EnterSession();
        var isNew = GameData.GetCurrentLevel() == 0;
        StateManager.I.Begin(isNew ? "Game" : "Home", enters: true);
        if (isNew) MergeGameAdapter.I.PlayGame("play_home", 0);
        Hand.Wait();
    }

    static void Require(bool isSo, string otherwise)
    {
        if (!isSo) throw new InvalidOperationException(otherwise);
    }

    /// <summary>Sees how a level ends, and knows what a win is worth.</summary>
    sealed class Witness(SimulatedPlayer player) : Feature
    {
        public override void OnLevelEnd(LevelResult result)
        {
            if (!result.IsWon) return;
            player.Fill("flowers", 1, Constant.LevelChestRewardTime, "won");
            if (result.Level >= 5) player.Fill("stars", result.Stars, 1000, "won");
            if (result.Level >= 12) player.Fill("piggy bank", 50, 6000, "won");
        }
    }
}
