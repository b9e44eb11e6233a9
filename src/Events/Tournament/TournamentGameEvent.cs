using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Events;

/// <summary>A race against simulated opponents. Won levels bring points; in a hunt, these are multiplied by the items found in the tiles.</summary>
public sealed class TournamentGameEvent : SeasonalEvent<TournamentEventConfig, RaceProgress>, ITileGuests
{
    /// <summary>A race cannot be joined in its last hour, or in its last tenth if that is shorter. Otherwise, a single won level could be enough for
    /// the first place.</summary>
    static readonly TimeSpan joinCutoff = TimeSpan.FromHours(1);
    const int JoinCutoffDivisor = 10;

    const string RacePicture = "icons/tournament";

    internal const string TooLateMessage = "You are not allowed to join\nthe event during its final hour!";

    /// <summary>Difficulty level of the opponents, which can change after each race.</summary>
    static readonly Stored<int> difficulty = new("current_dda_level", 0, StorageScope.Account);

    static readonly Stored<bool> wasAnnounced = new("NotiTour", false, StorageScope.Device);

    /// <summary>Start of the last season whose invitation the player has seen. After the result of a race it is the default date, and does not exist
    /// before the first invitation.</summary>
    static readonly Stored<DateTime> invitedSeasonStart = new("Has_Show_Before_Join", default, StorageScope.Account);

    /// <summary>Points that the player has won lately, to be shown after the level and on the home screen.</summary>
    readonly LevelGain gain = new(RacePicture);

    /// <summary>Items found in the current level of a hunt.</summary>
    int itemsFound;

    /// <summary>The race, calculated again when the join time or the number of extensions changes.</summary>
    (DateTime? JoinedAt, int ExtensionCount, Race? Race) cachedRace;

    public TournamentGameEvent() : base(new("tournamentV2", "Star Race"), EventsJson.Default) => Game.Current.Paused += UpdateNotification;

    public RaceStatus Status => Progress.Status;

    public override int LevelRequired => Config?.LevelUnlock ?? 1;

    /// <summary>Item that a hunt looks for; null for other races.</summary>
    public TileGuest? HuntItem => Config?.GetHuntItem(TurnNumber);

    /// <summary>Word for the event in texts: "race" or "hunt".</summary>
    public string Noun => HuntItem is null ? "race" : "hunt";

    /// <summary>Picture of what the player collects.</summary>
    public string PointsPicture => HuntItem?.Picture ?? RacePicture;

    public override string Title => GetTitle(HuntItem);

    public override ITileGuests Guests => this;
    public override IEnumerable<LevelGain> LevelGains => [gain];
    public override Announcement Announcement => new(wasAnnounced, () => CanJoin && !IsInvited);
    public override IEnumerable<HomeStep> HomeSteps =>
    [
        new(HomeStepKind.RaceResult, () => Status == RaceStatus.Concluded ? OpenIfDue() : null),
        new(HomeStepKind.Tournament, () => Status == RaceStatus.Concluded ? null : OpenIfDue()),
    ];

    /// <summary>Levels count for the next race only after the player has seen the result of the last one.</summary>
    public override string? ReasonToGoHome =>
        Status == RaceStatus.Concluded && IsAvailable ? $"The result of the {Noun} awaits you at home!" : null;

    /// <summary>Lets players who have closed the invitation join from the home screen.</summary>
    public override HomeBanner Banner =>
        new($"Join {Noun}", PointsPicture, () => CanJoin && IsInvited, JoinAndOpen);

    /// <summary>Plays faster music in the last 24 hours of a race that the player has joined.</summary>
    public override Arrangement? Music => Status == RaceStatus.Active && TimeLeft is { Days: 0 } ? Arrangements.Race : null;

    public override bool IsEnableInHomeUI => base.IsEnableInHomeUI && Now is not null;

    /// <summary>The current standings, or the final ones if the race is over. Empty until the player has joined.</summary>
    public Standing[] Standings
    {
        get
        {
            if (Config is null || Status == RaceStatus.Open) return [];
            var (joinedAt, extensionCount) = (Progress.JoinedAt, Progress.MoreHours.Length);
            if ((cachedRace.JoinedAt, cachedRace.ExtensionCount) != (joinedAt, extensionCount))
                cachedRace = (joinedAt, extensionCount, new(Config, SeasonNumber, Progress));
            return cachedRace.Race!.GetStandings(Progress.EndedAt?.ToUniversalTime() ?? TimeServerManager.I.UtcNow, Progress,
                SocialAdapter.I.GetCurrentUser());
        }
    }

    /// <summary>The player's own standing; null if they have not joined.</summary>
    public Standing? OwnStanding => Array.Find(Standings, standing => standing.IsUser);

    /// <summary>Remaining time, or a text such as "Finished" or "No Internet".</summary>
    public string TimeText => ButtonText;

    /// <summary>What a win streak has earned and a lost or left level would end, such as "your medal bonus". Null if there is no streak.</summary>
    public string? BonusAtStake => Status == RaceStatus.Active && Progress.WinStreak > 0 ? $"your {HuntItem?.Name ?? "medal"} bonus" : null;

    public override Box? GiveUpCost =>
        BonusAtStake is { } bonus ? new StreakLossWarning(Config!.WinStreak, Progress.WinStreak, bonus) : null;

    protected override bool IsTakingPart => Status != RaceStatus.Open;
    protected override int BadgeCount => Status == RaceStatus.Active || IsTooLateToJoin ? 0 : 1;

    protected override string ButtonText =>
        Status == RaceStatus.Concluded && IsOnline ? "Finished" : base.ButtonText;

    string ITileGuests.Id => Info.Id;
    bool ITileGuests.AreInNextLevel => Guests.AreInSavedLevel && IsAvailable;
    bool ITileGuests.AreInSavedLevel => HuntItem is not null && Status == RaceStatus.Active;
    TileGuest ITileGuests.Guest => HuntItem!;
    /// <summary>Maximum number of hidden items in a level. Each call returns a new random number.</summary>
    int ITileGuests.MaxCount => Game.Current.Random.Next(Config!.MaxItemsPerLevel.Min, Config.MaxItemsPerLevel.Max + 1);

    int ITileGuests.Points { get => itemsFound; set => itemsFound = value; }
    void ITileGuests.OnEnterGame(int guestCount) => itemsFound = 0;
    void ITileGuests.OnGuestFound() => itemsFound++;

    /// <summary>False once the player has joined.</summary>
    bool IsTooLateToJoin =>
        Status == RaceStatus.Open && TimeLeft < joinCutoff && TimeLeft < (Config!.GetSeasonEndDate(SeasonNumber) - SeasonStart) / JoinCutoffDivisor;

    bool CanJoin => Status == RaceStatus.Open && IsAvailable && !IsTooLateToJoin;

    /// <summary>Whether the player has seen the invitation to this race.</summary>
    bool IsInvited => invitedSeasonStart.Value == SeasonStart;

    /// <summary>Whether the player has seen the result of a race and no invitation since.</summary>
    static bool HasSeenResult => invitedSeasonStart is { Exists: true, Value.Ticks: 0 };

    RaceTracking Tracking => new(SeasonStart!.Value, HuntItem?.Name, Config is { GroupsBot.Length: > 0 } config && Status != RaceStatus.Open
        ?
        [
            ("suffix_bot_id", Race.FindGroup(config, SeasonNumber, Progress.Hours, Progress.MoreHours.Sum()).GroupName?.Split('_')[^1]),
            ("percent_dda", (config.DDASetting ?? new()).Format(Progress.Difficulty)),
        ]
        : []);

    string GetTitle(TileGuest? huntItem) => huntItem is { Name: var name } ? $"{char.ToUpperInvariant(name[0])}{name[1..]} Hunt" : Info.Name;

    DateTime? SeasonStart => Config?.GetSeasonStartDate(SeasonNumber);

    public override void OnLevelEnd(LevelResult result)
    {
        var items = itemsFound;
        itemsFound = 0;
        if (result.Outcome is LevelOutcome.Lost or LevelOutcome.Left) Progress = Progress.WithLoss();
        if (!result.IsWon || !TimeServerManager.CheckInternetConnection()) return;
        if (IsInvited || HasSeenResult) Join(isManual: false);
        if (Config is { } config) AddWin(config.GetPoints(Progress.WinStreak) * (config.IsHunt ? items : 1));
    }

    /// <summary>Adds the points of a won level and extends the win streak. Does nothing if the player is not in a running race.</summary>
    public void AddWin(int points)
    {
        if (Status != RaceStatus.Active) return;
        Progress = Progress.WithWin(points, TimeServerManager.I.UtcNow);
        gain.Picture = PointsPicture;
        gain.Add(points);
    }

    /// <summary>Joins the race. Does nothing if the player has already joined or cannot join.</summary>
    public void Join(bool isManual)
    {
        if (!CanJoin) return;
        Progress = WithNewOpponents(new() { Difficulty = difficulty.Value });
        Tracking.TrackJoin(isManual);
        // Players who join manually open the standings next, which sends this tracking event, too.
        if (!isManual) Tracking.TrackView(OwnStanding!, isManual);
    }

    /// <summary>Joins the race and opens the standings, or tells the player why that is not possible.</summary>
    void JoinAndOpen()
    {
        if (TimeServerManager.CheckInternetConnection()) Join(isManual: true);
        Open();
    }

    /// <summary>Called when the player has seen the result. Makes the reward available and lets the next race begin.</summary>
    public void OnResultSeen()
    {
        if (Status != RaceStatus.Concluded) return;
        var standings = Standings;
        var own = Array.Find(standings, standing => standing.IsUser)!;
        Tracking.TrackFinish(own);
        difficulty.Value = Config!.DDASetting?.GetNextDifficulty(difficulty.Value, own.Place, standings.Length, own.Score) ?? difficulty.Value;
        Progress = Progress with { Beaten = Config.ParticipantCount - own.Place, Opponents = [] };
        // Another race can begin in the same season, and has an invitation of its own.
        invitedSeasonStart.Value = default;
        LeaveSeason(Config with { GroupsBot = null });
        // Begin the next race at once, so that the home screen can already invite to it.
        if (Now is { } now) Update(now);
    }

    /// <summary>The opponents continue if the race is extended, but not once it has ended.</summary>
    protected override RaceProgress? ContinueInExtendedSeason(RaceProgress progress, TimeSpan extension) =>
        progress.Status == RaceStatus.Concluded ? null : progress with { MoreHours = [.. progress.MoreHours, extension.TotalHours] };

    protected override RewardPack? GetPendingRewards(TournamentEventConfig config, int turnNumber, RaceProgress progress, bool hasLeft)
    {
        if (!hasLeft || progress.IsRewardClaimed || progress.JoinedAt is null) return null;
        var place = config.ParticipantCount - progress.Beaten;
        return new(GetTitle(config.GetHuntItem(turnNumber)), config.GetRewards(place)) { Skin = Presents.GetSkin(place) };
    }

    protected override RaceProgress WithRewardsClaimed(TournamentEventConfig config, RaceProgress progress) => progress with { IsRewardClaimed = true };

    /// <summary>Stores the place and score that the player has seen, so that the next visit can animate the change.</summary>
    public void OnSeen(Standing own) => Progress = Progress with { SeenPlace = own.Place, SeenScore = own.Score };

    protected override Box BuildIcon() => new RaceIcon(this);

    protected override void Show()
    {
        if (IsTooLateToJoin) Toast.Show(TooLateMessage);
        else Open(isManual: true);
    }

    protected override void OnSeasonBegin() => gain.MarkShown();

    /// <summary>Restarts a running race with new opponents. The player keeps their points.</summary>
    protected override void OnSeasonMoved()
    {
        if (Status == RaceStatus.Active) Progress = WithNewOpponents(Progress);
    }

    protected override void OnSeasonOver()
    {
        if (Status == RaceStatus.Open) LeaveSeason();
        else Conclude();
    }

    /// <summary>Ends the race: the standings no longer change.</summary>
    public void Conclude()
    {
        if (Status == RaceStatus.Active) Progress = Progress with { EndedAt = TimeServerManager.I.UtcNow };
    }

    /// <summary>While the game is paused, schedules a notification about the next race.</summary>
    void UpdateNotification(bool isPaused)
    {
        if (Game.Current.Find<INotifications>() is not { } notifications) return;
        notifications.Cancel();
        if (isPaused && Now is { } now && FindNextSeason(now) is ({ } start, { } config)
            && IGameEventManager.I.GetCurrentLevel() >= config.LevelUnlock)
            notifications.Schedule(TimeServerManager.I.GetTimeUntil(start), $"A new {(config.IsHunt ? "hunt" : Info.Name)} begins!");
    }

    /// <summary>Returns the progress with new opponents who start now.</summary>
    RaceProgress WithNewOpponents(RaceProgress progress)
    {
        var (now, hours) = (TimeServerManager.I.UtcNow, TimeLeft!.Value.TotalHours);
        return progress with
        {
            JoinedAt = now,
            ScoredAt = now,
            Hours = hours,
            MoreHours = [],
            Opponents = Race.CreateOpponents(
                Config!, SeasonNumber, hours, SocialAdapter.I.GetAroundUsers(Config!.ParticipantCount - 1), Game.Current.Random),
        };
    }

    /// <summary>Opens the popup for the state of the race: invitation, standings or result.</summary>
    PopUp Open(bool isManual)
    {
        if (Status == RaceStatus.Open)
        {
            invitedSeasonStart.Value = SeasonStart!.Value;
            Tracking.TrackShow();
        }
        else Tracking.TrackView(OwnStanding!, isManual);
        return StateManager.I.Open<PopUp>(Status switch
        {
            RaceStatus.Open => new RaceJoinPopup(this),
            RaceStatus.Active => new RacePopup(this),
            _ when OwnStanding is { Score: 0, Place: var place } && RewardData.ToRewards(Config!.GetRewards(place)).Length == 0 =>
                new RaceMissedPopup(this),
            _ => new RaceEndPopup(this),
        });
    }

    IEnumerator<Wait>? OpenIfDue()
    {
        if (!IsAvailable || IsTooLateToJoin || Now is not { } now || (Status == RaceStatus.Open && IsInvited)) return null;
        if (Status == RaceStatus.Active)
        {
            if (!Progress.IsShowDue(now)) return null;
            Progress = Progress.WithAutomaticShow(now);
        }
        return HomeStep.WaitUntilClosed(Open(isManual: false));
    }
}
