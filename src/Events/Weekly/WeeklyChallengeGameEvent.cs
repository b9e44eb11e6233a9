using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Events;

/// <summary>Ladybirds hide in the tiles of levels. Those found in won levels fill one check point after the other.</summary>
public sealed class WeeklyChallengeGameEvent : SeasonalEvent<WeeklyChallengeEventConfig, UserProgress>, ITileGuests
{
    /// <summary>While it runs, each ladybird of a won level counts twice.</summary>
    public static readonly TimedReward DoubleCollect = new() { Key = "DoubleCollect", Code = "DCOt", Icon = "weekly/double" };

    /// <summary>From this level on, as the player sees it, there is an offer beside it.</summary>
    const int OfferLevel = 25;

    static readonly Stored<bool> wasAnnounced = new("NotiWC", false, Fate.Device);

    readonly LevelGain gain = new(WeekLook.Ladybirds.Head);
    readonly Invitation invitation;
    WeeklyIcon? icon;
    int foundInLevel;

    public WeeklyChallengeGameEvent() : base(new("collectobject", "Weekly Challenge"), EventsJson.Default)
    {
        invitation = new(this);
        Rewards.I.AddFirst(DoubleCollect.Reward);
    }

    public override int LevelRequired => 11;

    /// <summary>Who hides in the tiles this week.</summary>
    public WeekLook Look => Config?.LookOf(Season) ?? WeekLook.Ladybirds;

    /// <summary>What players call it.</summary>
    public string Title => $"{Look.Name} Week";

    public override ITileGuests Guests => this;
    public override IEnumerable<LevelGain> Gains => [gain];
    public override News News => new(wasAnnounced, () => IsWithinReach && IGameEventManager.I.GetCurrentLevel() == LevelRequired);

    /// <summary>The player hears that each ladybird counts twice.</summary>
    public override Arrangement? Music => DoubleCollect.IsRunning ? Arrangements.Ladybirds : null;

    /// <summary>What has flown in fills its check points before they are paid.</summary>
    public override IEnumerable<HomeStep> Steps =>
        [new(HomeMoment.FlyIns, () => icon?.Fill()), new(HomeMoment.WeeklyChallenge, invitation.Open)];

    /// <summary>How far the player has come in the season.</summary>
    public RoadPosition Position => Config?.PositionAfter(Progress.Collected) ?? default;

    /// <summary>What the player has found, without what is still to fly in at home.</summary>
    public int SeenAtHome => Math.Max(0, Progress.Collected - gain.SinceHome);

    public bool HasOffer => IsWithinReach && !Position.IsComplete && IGameEventManager.I.GetCurrentLevel() >= OfferLevel;

    bool ITileGuests.AreComing => IsWithinReach && !Position.IsComplete;

    protected override string ButtonText =>
        Position.IsComplete ? "Completed"
        : !TimeServerManager.CheckInternetConnection() ? "No Internet"
        : DoubleCollect.IsRunning ? $"x2 {TimeLeftText.Countdown(DoubleCollect.Left)}"
        : base.ButtonText;

    public override void OnLevelStart(int level) => invitation.HasPlayed = true;

    public override void OnLevelEnd(LevelResult result)
    {
        var found = foundInLevel;
        foundInLevel = 0;
        if (!result.IsWon || Config is null) return;
        var isDoubled = DoubleCollect.IsRunning;
        gain.Picture = isDoubled ? DoubleCollect.Icon : Look.Head;
        Collect(isDoubled ? 2 * found : found);
    }

    TileGuest ITileGuests.Guest => Look.Guest;
    void ITileGuests.OnEnterGame(int guests) => foundInLevel = 0;
    void ITileGuests.OnMatch() => foundInLevel++;

    protected override Box BuildIcon() => icon = new WeeklyIcon(this);

    protected override void Show() => StateManager.I.Open(new MainPopup(this));

    protected override void OnSeasonBegin()
    {
        gain.OnShown();
        Report(1);
    }

    /// <summary>The check points that are full.</summary>
    protected override RewardPack? Owes(WeeklyChallengeEventConfig config, UserProgress progress, bool isLeft) =>
        new(Title, [.. config.Checkpoints[..config.PositionAfter(progress.Collected).Index].Skip(progress.Paid).Select(point => point.Pays)]);

    protected override UserProgress AfterTaking(WeeklyChallengeEventConfig config, UserProgress progress) =>
        progress with { Paid = config.PositionAfter(progress.Collected).Index };

    /// <summary>Corrected check points hold as soon as all that was owed is paid. Those that were full stay so, and the next one has what was found
    /// for it.</summary>
    protected override UserProgress? Adapt(UserProgress progress, WeeklyChallengeEventConfig running, WeeklyChallengeEventConfig newer)
    {
        if (newer.Checkpoints.SequenceEqual(running.Checkpoints)) return null;
        var former = running.PositionAfter(progress.Collected);
        if (progress.Paid < former.Index) return null;
        var filled = newer.Checkpoints.Take(former.Index).Sum(point => point.Mission);
        return progress with { Collected = Math.Min(newer.Total, filled + former.Current) };
    }

    /// <summary>Their boxes were made when they were full.</summary>
    protected override UserProgress FromEarlier(WeeklyChallengeEventConfig config, UserProgress progress) => AfterTaking(config, progress);

    /// <summary>Counts ladybirds.</summary>
    void Collect(int found)
    {
        var (config, former) = (Config!, Position);
        found = Math.Min(found, config.Total - Progress.Collected);
        if (found <= 0) return;
        Progress = Progress with { Collected = Progress.Collected + found };
        gain.Add(found);
        if (Position.Index == former.Index) return;
        for (var number = former.Index + 2; number <= Math.Min(Position.Index + 1, config.Checkpoints.Length); number++) Report(number);
    }

    /// <summary>Notes that the player has reached a check point, counted from 1.</summary>
    static void Report(int checkPoint) => IGameEventManager.I.TrackEvent("weeklychallenge", ("checkpoint", checkPoint));
}
