using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Events;

/// <summary>A race against others. Each won level brings stars, more of them after other wins in a row, and the best places are paid. In a hunt
/// it is what was found in the level's tiles that counts.</summary>
public sealed class TournamentGameEvent : SeasonalEvent<TournamentEventConfig, RaceProgress>, ITileGuests
{
    /// <summary>Nobody joins any more in the last hour, or the last tenth of a short race: one won level would be worth the first place.</summary>
    static readonly TimeSpan lastHour = TimeSpan.FromHours(1);
    const int LastShare = 10;

    const string MedalPicture = "icons/tournament";

    internal const string TooLate = "You are not allowed to join\nthe event during its final hour!";

    /// <summary>It outlives the races.</summary>
    static readonly Stored<int> difficulty = new("current_dda_level", 0, Fate.Account);

    static readonly Stored<bool> wasAnnounced = new("NotiTour", false, Fate.Device);

    /// <summary>The season whose invitation the player has seen; from then on a won level joins the race, too.</summary>
    static readonly Stored<DateTime> invitedTo = new("Has_Show_Before_Join", default, Fate.Account);

    readonly LevelGain gain = new(MedalPicture);

    /// <summary>Things found in the present level of a hunt.</summary>
    int found;

    /// <summary>The race since the player joined it, or since it was last made longer: what opponents win in it never changes.</summary>
    (DateTime? JoinedAt, int Stretches, Race? Race) cached;

    public TournamentGameEvent() : base(new("tournamentV2", "Star Race"), EventsJson.Default) => Game.Current.Paused += TellOfNext;

    public RaceStatus Status => Progress.Status;

    public override int LevelRequired => Config?.LevelUnlock ?? 1;

    /// <summary>What a hunt looks for; null in any other race.</summary>
    public TileGuest? Thing => Config?.ThingOf(Season);

    public string Title => Thing is { Name: var name } ? $"{char.ToUpperInvariant(name[0])}{name[1..]} Hunt" : Info.Name;

    public override ITileGuests Guests => this;
    public override IEnumerable<LevelGain> Gains => [gain];
    public override News News => new(wasAnnounced, () => IsWithinReach && !IsTooLate);
    public override IEnumerable<HomeStep> Steps => [new(HomeMoment.Tournament, OpenIfDue)];

    /// <summary>Whoever has closed the invitation can still join from home.</summary>
    public override HomeBanner Banner =>
        new("Join race", MedalPicture, () => Status == RaceStatus.Open && IsWithinReach && !IsTooLate && IsInvited, Accept);

    /// <summary>The last day is run at the gallop.</summary>
    public override Arrangement? Music => Status == RaceStatus.Active && TimeLeft is { Days: 0 } ? Arrangements.Race : null;

    public override bool IsEnableInHomeUI => base.IsEnableInHomeUI && Now is not null;

    /// <summary>All places now, or at the end of a race that is over; nobody before the player has joined.</summary>
    public Standing[] Standings
    {
        get
        {
            if (Config is null || Status == RaceStatus.Open) return [];
            var (joinedAt, stretches) = (Progress.JoinedAt, Progress.MoreHours.Length);
            if ((cached.JoinedAt, cached.Stretches) != (joinedAt, stretches)) cached = (joinedAt, stretches, new(Config, Season, Progress));
            return cached.Race!.At(Progress.EndedAt?.ToUniversalTime() ?? TimeServerManager.I.UtcNow, Progress, SocialAdapter.I.GetCurrentUser());
        }
    }

    /// <summary>Where the player stands; null while they are not running.</summary>
    public Standing? Own => Array.Find(Standings, standing => standing.IsUser);

    /// <summary>What is left of it, in words.</summary>
    public string TimeText => ButtonText;

    /// <summary>What one win after the other has brought it to.</summary>
    public override Box? Loss => Status == RaceStatus.Active && Progress.WinStreak > 0 && IsWithinReach
        ? new StreakLoss(Config!.WinStreak, Progress.WinStreak)
        : null;

    protected override bool IsTakingPart => Status != RaceStatus.Open;
    protected override int Waiting => Status == RaceStatus.Active || IsTooLate ? 0 : 1;

    protected override string ButtonText =>
        !TimeServerManager.CheckInternetConnection() ? "No Internet" : Status == RaceStatus.Concluded ? "Finished" : base.ButtonText;

    bool ITileGuests.AreComing => Thing is not null && Status == RaceStatus.Active && IsWithinReach;
    TileGuest ITileGuests.Guest => Thing!;
    int ITileGuests.Most => Game.Current.Random.Next(Config!.SpawnChancePerLevel.Min, Config.SpawnChancePerLevel.Max + 1);

    void ITileGuests.OnEnterGame(int guests) => found = 0;
    void ITileGuests.OnMatch() => found++;

    bool IsTooLate => Status == RaceStatus.Open && TimeLeft < lastHour && TimeLeft < (Config!.GetSeasonEndDate(Season) - SeasonStart) / LastShare;

    /// <summary>The player has seen the invitation to this race.</summary>
    bool IsInvited => invitedTo.Value == SeasonStart;

    RaceLog Notes => new(SeasonStart!.Value, Thing?.Name, Config is { GroupsBot.Length: > 0 } config && Status != RaceStatus.Open
        ?
        [
            ("suffix_bot_id", Race.GroupFor(config, Season, Progress.Hours, Progress.MoreHours.Sum()).GroupName?.Split('_')[^1]),
            ("percent_dda", (config.DDASetting ?? new()).Write(Progress.Difficulty)),
        ]
        : []);

    DateTime? SeasonStart => Config?.GetSeasonStartDate(Season);

    public override void OnLevelEnd(LevelResult result)
    {
        var things = found;
        found = 0;
        if (result.Outcome is LevelOutcome.Lost or LevelOutcome.Left) Progress = Progress.AfterLoss();
        if (!result.IsWon || !TimeServerManager.CheckInternetConnection()) return;
        if (IsInvited) Join(isByHand: false);
        if (Config is { } config) AddStars(config.PointsAfter(Progress.WinStreak) * (config.IsHunt ? things : 1));
    }

    /// <summary>A won level has brought them.</summary>
    public void AddStars(int stars)
    {
        if (Status != RaceStatus.Active) return;
        Progress = Progress.AfterWin(stars, TimeServerManager.I.UtcNow);
        gain.Picture = Thing?.Picture ?? MedalPicture;
        gain.Add(stars);
    }

    /// <summary>Lets the player take part; nothing happens when they do already.</summary>
    public void Join(bool isByHand)
    {
        if (Status != RaceStatus.Open || !IsWithinReach || IsTooLate) return;
        Progress = AtStart(new() { Difficulty = difficulty.Value });
        Notes.Join(isByHand);
        // Whoever joins by hand goes on to the list.
        if (!isByHand) Notes.View(Own!, isByHand);
    }

    /// <summary>Joins at once, and shows against whom.</summary>
    void Accept()
    {
        if (TimeServerManager.CheckInternetConnection()) Join(isByHand: true);
        Open();
    }

    /// <summary>The player knows how it ended: their place is paid, and the next race may begin. Both in one step, so that neither comes
    /// twice.</summary>
    public void Finish()
    {
        if (Status != RaceStatus.Concluded) return;
        var standings = Standings;
        var own = Array.Find(standings, standing => standing.IsUser)!;
        Notes.Finish(own);
        difficulty.Value = Config!.DDASetting?.Next(difficulty.Value, own.Place, standings.Length, own.Score) ?? difficulty.Value;
        Progress = Progress with { Beaten = Config.Runners - own.Place, Opponents = [] };
        LeaveSeason(Config with { GroupsBot = null });
    }

    /// <summary>The opponents of a race that lasts longer run on. Nobody does after the podium.</summary>
    protected override RaceProgress? GoOn(RaceProgress progress, TimeSpan longer) =>
        progress.Status == RaceStatus.Concluded ? null : progress with { MoreHours = [.. progress.MoreHours, longer.TotalHours] };

    protected override RewardPack? Owes(TournamentEventConfig config, RaceProgress progress, bool isLeft)
    {
        if (!isLeft || progress.IsPaid || progress.JoinedAt is null) return null;
        var place = config.Runners - progress.Beaten;
        return new(Info.Name, config.RewardsOf(place)) { Skin = Presents.SkinOf(place) };
    }

    protected override RaceProgress AfterTaking(TournamentEventConfig config, RaceProgress progress) => progress with { IsPaid = true };

    /// <summary>The player looks at the list.</summary>
    public void OnSeen(Standing own) => Progress = Progress with { SeenPlace = own.Place, SeenScore = own.Score };

    protected override Box BuildIcon() => new RaceIcon(this);

    protected override void Show()
    {
        if (IsTooLate) Hint.Show(TooLate);
        else Open(isByHand: true);
    }

    protected override void OnSeasonBegin() => gain.OnShown();

    /// <summary>The stars stay; the others start now.</summary>
    protected override void OnSeasonMoved()
    {
        if (Status == RaceStatus.Active) Progress = AtStart(Progress);
    }

    protected override void OnSeasonOver()
    {
        if (Status == RaceStatus.Open) LeaveSeason();
        else Conclude();
    }

    /// <summary>The places stay as they are now.</summary>
    public void Conclude()
    {
        if (Status == RaceStatus.Active) Progress = Progress with { EndedAt = TimeServerManager.I.UtcNow };
    }

    /// <summary>Players who have put the game aside hear when the next race begins.</summary>
    void TellOfNext(bool isAside)
    {
        if (Game.Current.Find<INotices>() is not { } notices) return;
        notices.TakeBack();
        if (isAside && !IsLocked && Now is { } now && NextStart(now) is { } start)
            notices.ShowLater(start - now, $"A new {(Config is { IsHunt: true } ? "hunt" : Info.Name)} begins!");
    }

    /// <summary>What the player has, among opponents who start now.</summary>
    RaceProgress AtStart(RaceProgress progress)
    {
        var (now, hours) = (TimeServerManager.I.UtcNow, TimeLeft!.Value.TotalHours);
        return progress with
        {
            JoinedAt = now,
            ScoredAt = now,
            Hours = hours,
            MoreHours = [],
            Opponents = Race.Gather(Config!, Season, hours, SocialAdapter.I.GetAroundUsers(Config!.Runners - 1), Game.Current.Random),
        };
    }

    /// <summary>The invitation, the list or the podium.</summary>
    PopUp Open(bool isByHand)
    {
        if (Status == RaceStatus.Open)
        {
            invitedTo.Value = SeasonStart!.Value;
            Notes.Show();
        }
        else Notes.View(Own!, isByHand);
        return StateManager.I.Open<PopUp>(Status switch
        {
            RaceStatus.Open => new RaceJoinPopup(this),
            RaceStatus.Active => new RacePopup(this),
            _ when Own is { Score: 0, Place: var place } && RewardData.Read(Config!.RewardsOf(place)).Length == 0 => new RaceMissedPopup(this),
            _ => new RaceEndPopup(this),
        });
    }

    IEnumerator<Wait>? OpenIfDue()
    {
        if (!IsWithinReach || IsTooLate || Now is not { } now || (Status == RaceStatus.Open && IsInvited)) return null;
        if (Status == RaceStatus.Active)
        {
            if (!Progress.IsShowDue(now)) return null;
            Progress = Progress.AfterShow(now);
        }
        return HomeStep.UntilClosed(Open(isByHand: false));
    }
}
