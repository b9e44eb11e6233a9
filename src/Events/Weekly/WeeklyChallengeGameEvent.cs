using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Events;

/// <summary>Weekly challenge: ladybirds or other animals hide in tiles. Those found in won levels count towards rewards.</summary>
public sealed class WeeklyChallengeGameEvent : SeasonalEvent<WeeklyChallengeEventConfig, UserProgress>, ITileGuests
{
    /// <summary>Reward for a limited time, in which each animal that the player finds counts twice. Starts as soon as the player plays a
    /// level with animals.</summary>
    public static readonly TimedReward DoubleCollect = new()
    {
        Key = "DoubleCollect", Code = "DCOt", Icon = WeeklyAnimal.Ladybirds.DoubledPicture, IsStartedLater = true,
        GetSeasonalIcon = () => Features.I.All.OfType<WeeklyChallengeGameEvent>().FirstOrDefault()?.Animal.DoubledPicture,
    };

    /// <summary>Level number that unlocks <see cref="WeeklyOffer"/>, as shown to the player.</summary>
    const int OfferLevel = 25;

    static readonly Stored<bool> wasAnnounced = new("NotiWC", false, StorageScope.Device);

    /// <summary>Animals that the player has found lately, to be shown after the level and on the home screen.</summary>
    readonly LevelGain gain = new(WeeklyAnimal.Ladybirds.CounterPicture);
    readonly WeeklyAutoPopup autoPopup;
    WeeklyIcon? icon;
    /// <summary>Number of animals found in the current level. Those found during <see cref="DoubleCollect"/> count twice.</summary>
    int animalsFoundInLevel;
    bool isAnyCountedTwice;

    public WeeklyChallengeGameEvent() : base(new("collectobject", "Weekly Challenge"), EventsJson.Default)
    {
        autoPopup = new(this);
        Rewards.I.AddFirst(DoubleCollect.Reward);
    }

    public override int LevelRequired => 11;

    /// <summary>The animal that hides in the tiles this week.</summary>
    public WeeklyAnimal Animal => Config?.GetAnimal(TurnNumber) ?? WeeklyAnimal.Ladybirds;

    public override string Title => GetTitle(Animal);

    public override ITileGuests Guests => this;
    public override IEnumerable<LevelGain> LevelGains => [gain];
    public override Announcement Announcement => new(wasAnnounced, () => IsAvailable && autoPopup.IsJustUnlocked);

    /// <summary>Plays the music in another arrangement while found animals count twice.</summary>
    public override Arrangement? Music => DoubleCollect.IsRunning ? Arrangements.Ladybirds : null;

    /// <summary>Animates newly found animals, and may open a popup of the event.</summary>
    public override IEnumerable<HomeStep> HomeSteps =>
        [new(HomeStepKind.FlyIns, () => icon?.TryAnimateProgress()), new(HomeStepKind.WeeklyChallenge, autoPopup.Open)];

    /// <summary>The player's position in the season. Counts as complete if there is no season.</summary>
    public RoadPosition Position => Config?.GetPosition(Progress.Collected) ?? default;

    /// <summary>Number of found animals that the event's button should show: all except those that have yet to fly to it.</summary>
    public int CountToShow => Math.Max(0, Progress.Collected - gain.NotShownAtHome);

    public bool HasOffer =>
        FirebaseRemoteConfigMgr.HasStore && IsAvailable && !Position.IsComplete && IGameEventManager.I.GetCurrentLevel() >= OfferLevel;

    string ITileGuests.Id => Info.Id;
    bool ITileGuests.AreInNextLevel => IsAvailable && !Position.IsComplete;
    bool ITileGuests.AreInSavedLevel => !Position.IsComplete;

    protected override string ButtonText =>
        Position.IsComplete ? "Completed"
        : DoubleCollect.Left > TimeSpan.Zero && IsOnline ? $"x2 {TimeLeftText.FormatCountdown(DoubleCollect.Left)}"
        : base.ButtonText;

    public override void OnLevelStart(int level) => autoPopup.HasPlayed = true;

    public override void OnLevelEnd(LevelResult result)
    {
        var foundCount = animalsFoundInLevel;
        animalsFoundInLevel = 0;
        if (!result.IsWon || Config is null || foundCount == 0) return;
        gain.Picture = isAnyCountedTwice ? Animal.DoubledPicture : Animal.CounterPicture;
        Collect(foundCount);
    }

    TileGuest ITileGuests.Guest => Animal.Guest;
    int ITileGuests.Points { get => animalsFoundInLevel; set => animalsFoundInLevel = value; }

    void ITileGuests.OnEnterGame(int guestCount)
    {
        (animalsFoundInLevel, isAnyCountedTwice) = (0, false);
        if (guestCount > 0) DoubleCollect.Start();
    }

    void ITileGuests.OnGuestFound()
    {
        // The player may have got the time during this level, from the shop.
        DoubleCollect.Start();
        isAnyCountedTwice |= DoubleCollect.IsRunning;
        animalsFoundInLevel += DoubleCollect.IsRunning ? 2 : 1;
    }

    protected override Box BuildIcon() => icon = new WeeklyIcon(this);

    protected override void Show() => StateManager.I.Open(new MainPopup(this));

    protected override void OnSeasonBegin()
    {
        gain.MarkShown();
        TrackCheckPoint(1);
    }

    /// <summary>Returns the rewards of all completed checkpoints that were not claimed yet.</summary>
    protected override RewardPack? GetPendingRewards(WeeklyChallengeEventConfig config, int turnNumber, UserProgress progress, bool hasLeft) =>
        new(GetTitle(config.GetAnimal(turnNumber)),
            [.. config.Checkpoints[..config.GetPosition(progress.Collected).Index].Skip(progress.Paid).Select(point => point.RewardData)]);

    protected override UserProgress WithRewardsClaimed(WeeklyChallengeEventConfig config, UserProgress progress) =>
        progress with { Paid = config.GetPosition(progress.Collected).Index };

    /// <summary>Applies changed checkpoints once all earned rewards were claimed. Completed checkpoints stay complete.</summary>
    protected override (UserProgress Progress, WeeklyChallengeEventConfig Config)? ApplyChanges(
        UserProgress progress, WeeklyChallengeEventConfig oldConfig, WeeklyChallengeEventConfig newConfig)
    {
        if (newConfig.Checkpoints.SequenceEqual(oldConfig.Checkpoints)) return null;
        var oldPosition = oldConfig.GetPosition(progress.Collected);
        if (progress.Paid < oldPosition.Index) return null;
        var completedTotal = newConfig.Checkpoints.Take(oldPosition.Index).Sum(point => point.Mission);
        return (progress with { Collected = Math.Min(newConfig.TotalAnimals, completedTotal + oldPosition.Current) },
            oldConfig with { Checkpoints = newConfig.Checkpoints });
    }

    /// <summary>Marks the rewards of completed checkpoints as claimed: earlier versions of the game stored unclaimed ones separately.</summary>
    private protected override Season<WeeklyChallengeEventConfig, UserProgress>? ImportLegacySeason() =>
        LegacyData.Value is { } season ? season with { Progress = WithRewardsClaimed(season.Config!, season.Progress!) } : null;

    static string GetTitle(WeeklyAnimal animal) => $"{animal.Name} Week";

    /// <summary>Adds found animals to the progress.</summary>
    void Collect(int foundCount)
    {
        var (config, oldPosition) = (Config!, Position);
        foundCount = Math.Min(foundCount, config.TotalAnimals - Progress.Collected);
        if (foundCount <= 0) return;
        Progress = Progress with { Collected = Progress.Collected + foundCount };
        gain.Add(foundCount);
        if (Position.Index == oldPosition.Index) return;
        for (var number = oldPosition.Index + 2; number <= Math.Min(Position.Index + 1, config.Checkpoints.Length); number++) TrackCheckPoint(number);
    }

    /// <summary>Reports to analytics that the player has begun to collect for this checkpoint, counted from 1.</summary>
    static void TrackCheckPoint(int checkPoint) => IGameEventManager.I.TrackEvent("weeklychallenge", ("checkpoint", checkPoint));
}
