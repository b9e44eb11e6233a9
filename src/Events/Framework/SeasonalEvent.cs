using System.Text.Json.Serialization;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Events;

/// <summary>Base class of live events with seasons. It begins and ends the seasons; derived classes define what the player does in them. Pending
/// rewards are computed from the stored <see cref="Progress"/>, which also marks them as claimed: so each is granted exactly once, on whichever
/// device.</summary>
/// <typeparam name="TConfig">Configuration: the schedule and the event's own settings.</typeparam>
/// <typeparam name="TProgress">The player's progress in a season: an immutable record, new for each season. If two devices have changed a number, the
/// higher one is kept, so numbers that decide about rewards must only increase.</typeparam>
/// <param name="info">ID and name of the event.</param>
/// <param name="json">Serializer context with the configuration, the progress and a dictionary of seasons.</param>
public abstract class SeasonalEvent<TConfig, TProgress>(GameEventInfo info, JsonSerializerContext json) : GameEvent(info)
    where TConfig : DefaultEventConfig
    where TProgress : class, new()
{
    readonly Stored<Dictionary<string, Season<TConfig, TProgress>>> storedSeasons = new($"{info.Id}.seasons", [], StorageScope.Account, json);
    readonly SeasonClock clock = new(info.Id);
    TConfig[] configs = [];

    /// <summary>Season that the player has not joined yet. It is stored, for all their devices, when they join.</summary>
    Season<TConfig, TProgress>? joinableSeason;

    /// <summary>Configuration of the season. Newer settings replace it only if the player loses nothing by them. Null if there is no
    /// season.</summary>
    public TConfig? Config => Current?.Config;

    /// <summary>Number of the season, from 1; 0 if there is none.</summary>
    public int SeasonNumber => Current?.Number ?? 0;

    public TProgress Progress
    {
        get => Current?.Progress ?? new();
        protected set
        {
            if (Current is { } season) Save(season with { Progress = value });
        }
    }

    /// <summary>Time until the season ends, or zero after its end. Null if the date is unknown or there is no season.</summary>
    public TimeSpan? TimeLeft => Now is { } now && Config?.GetSeasonEndDate(SeasonNumber) is { } end ? end > now ? end - now : TimeSpan.Zero : null;

    /// <summary>Whether less than a day is left. Shown to players who are about to buy something for the season.</summary>
    public bool EndsToday => TimeLeft < TimeSpan.FromDays(1);

    /// <summary>False also while the season seems to be over or in the future but no server has confirmed the date.</summary>
    public override bool IsEnableInHomeUI => Config is { } running
        && (Now is not { } now || !(IsInFuture(now) || (!CanEndSeason && running.IsSeasonOver(SeasonNumber, now))));

    protected override string ButtonText => TimeLeft is { } left ? TimeLeftText.Format(left) : Info.Name;

    /// <summary>Closes a popup as soon as the season that it shows is over.</summary>
    public void CloseWithSeason(PopUp popUp)
    {
        var shown = Current?.Start;
        popUp.Scope.Every(1, () =>
        {
            if (Current?.Start != shown) popUp.Close();
        });
    }

    SeasonList<TConfig, TProgress> Seasons =>
        new(storedSeasons.Value, ExtendProgress, AdaptProgress, season => GetPendingBox(season) is not null, IsProgressKept);

    Season<TConfig, TProgress>? Current => Seasons.Joined ?? joinableSeason;

    internal sealed override IEnumerable<PendingBox> PendingBoxes => storedSeasons.Value.Values.Select(GetPendingBox).OfType<PendingBox>();

    /// <summary>Whether the player has progress in the season. If not, changed settings apply at once.</summary>
    protected virtual bool IsTakingPart => true;

    /// <summary>Whether the player continues where they were if the event is disabled and enabled again during a season. If not, the season starts
    /// anew.</summary>
    protected virtual bool IsProgressKept => false;

    /// <summary>Called when a season has begun with new progress. Can be called repeatedly while the player is not taking part.</summary>
    protected virtual void OnSeasonBegin() { }

    /// <summary>Called when the season had begun by a wrong clock and was replaced by the right one. The progress has been moved.</summary>
    protected virtual void OnSeasonMoved() { }

    /// <summary>Called every second after the end of the season until the event calls <see cref="LeaveSeason"/>. Override it to show the player the
    /// result first.</summary>
    protected virtual void OnSeasonOver() => LeaveSeason();

    /// <summary>Returns the rewards that the player has earned in a season and not claimed yet; null if there are none.</summary>
    /// <param name="hasLeft">Whether the player has left the season.</param>
    protected virtual RewardPack? GetPendingRewards(TConfig config, TProgress progress, bool hasLeft) => null;

    /// <summary>Returns the progress for a season that has been extended; null if the player cannot continue in it.</summary>
    protected virtual TProgress? ExtendProgress(TProgress progress, TimeSpan extension) => progress;

    /// <summary>Returns the progress to continue with under a newer configuration; null to apply it from the next season on.</summary>
    protected virtual TProgress? AdaptProgress(TProgress progress, TConfig oldConfig, TConfig newConfig) => null;

    /// <summary>Returns the progress after the pending rewards were claimed.</summary>
    protected virtual TProgress AfterClaim(TConfig config, TProgress progress) => progress;

    /// <summary>Ends the season for the player, so that the next one can begin. It begins again only if it is extended, or if the event was
    /// disabled and is enabled again.</summary>
    /// <param name="reducedConfig">Reduced configuration to store with the season; null to store all of it.</param>
    protected void LeaveSeason(TConfig? reducedConfig = null)
    {
        joinableSeason = null;
        if (Seasons.Joined is not { } left) return;
        Legacy.Delete();
        // Only a disabled event is left before its end. It may be enabled again by now: the player sees the result of a race first.
        var plannedEnd = Now < left.End ? DateTime.MaxValue : left.End;
        storedSeasons.Value = Seasons.Leave(left with { Config = reducedConfig ?? left.Config }, plannedEnd).All;
    }

    internal sealed override bool HasSeason => Config is not null;

    internal sealed override void FetchConfig()
    {
        configs = GameEventConfig.FetchEvents<TConfig>(Info.Id, json);
        if (FindLegacySeason() is { } found && !storedSeasons.Value.ContainsKey(found.Name)) Save(found);
        if (Current is not { } season) return;
        var newConfig = FindCurrentConfig(season);
        var isValid = season.Config is { IsValid: true };
        if (!IsTakingPart || (newConfig is null && !isValid)) Delete(season);
        // The stored configuration is no longer valid: continue with the current one, in the season that it defines.
        else if (!isValid) Save(season with { Config = newConfig, Number = newConfig!.GetSeason(season.Start), IsGuessed = true });
    }

    internal sealed override void Update(DateTime now)
    {
        if (Current is { IsGuessed: true }) clock.Update();
        if (Config is not null && TimeServerManager.I.IsTrusted) CorrectSeason(now);
        if (Current is { } season && FindCurrentConfig(season) is { } newConfig && Seasons.WithConfig(season, newConfig, now) is { } updated)
            Save(updated);
        if (Config is { } running && CanEndSeason && (running.IsSeasonOver(SeasonNumber, now) || FindCurrentConfig(Current!) is { Enable: false }))
            OnSeasonOver();
        if (Config is null && Seasons.FindNext(configs, now) is { } next) BeginSeason(next);
    }

    /// <summary>Returns the earliest start of a future season; null if none is configured.</summary>
    protected DateTime? FindNextStart(DateTime now) => configs.Where(config => config.Enable)
        .Select(config => config.GetSeasonStartDate(Math.Max(0, config.GetSeason(now)) + 1)).Where(start => start > now).Min();

    /// <summary>Whether the date is reliable enough to end a season: it is confirmed by a server, or the season began by the device's clock, which
    /// was never set back since.</summary>
    bool CanEndSeason => TimeServerManager.I.IsTrusted || (Current is { IsGuessed: true } && clock.WasNeverSetBack);

    bool CanContinue => ExtendProgress(Progress, TimeSpan.Zero) is not null;

    bool IsInFuture(DateTime now) => Current?.IsInFuture(now) == true && CanContinue;

    /// <summary>Returns the current configuration of a season; null if it was removed from the settings.</summary>
    TConfig? FindCurrentConfig(Season<TConfig, TProgress> season) => Array.Find(configs, config => config.Key == season.Key);

    PendingBox? GetPendingBox(Season<TConfig, TProgress> season) =>
        season is { Config: { } config, Progress: { } progress } && GetPendingRewards(config, progress, season.IsLeft) is { } pack
            && RewardData.ToRewards(pack.Rewards).Length > 0
            ? new(pack, () => Save(season with { Progress = AfterClaim(config, progress) })) : null;

    private protected LegacySeason<TConfig, TProgress> Legacy { get; } = new(info.Id, json);

    /// <summary>Returns the season that an earlier version of the game has stored, with its progress converted; null if there is none.</summary>
    private protected virtual Season<TConfig, TProgress>? FindLegacySeason() => Legacy.Value;

    /// <summary>Checks the season against the confirmed date. If it was begun by a wrong clock, moves the player to the right one.</summary>
    void CorrectSeason(DateTime now)
    {
        var season = Current!;
        if (season.IsGuessed && clock.WasNeverSetBack && SeasonClock.IsCorrect) Save(season with { IsGuessed = false });
        else if ((season.IsGuessed || IsInFuture(now)) && CanContinue && Seasons.FindNext(configs, now) is { } actual) MoveToSeason(season, actual);
    }

    void MoveToSeason(Season<TConfig, TProgress> guessed, Season<TConfig, TProgress> actual)
    {
        if (actual.Start == guessed.Start)
        {
            Save(guessed with { IsGuessed = false });
            return;
        }
        Delete(guessed);
        Save(actual with { Progress = guessed.Progress });
        OnSeasonMoved();
    }

    void BeginSeason(Season<TConfig, TProgress> next)
    {
        Save(next with { IsGuessed = !TimeServerManager.I.IsTrusted });
        clock.Begin();
        OnSeasonBegin();
    }

    void Save(Season<TConfig, TProgress> season)
    {
        var isJoinable = Seasons.Joined is null && !season.IsLeft;
        if (isJoinable) joinableSeason = season;
        if (!isJoinable || IsTakingPart) storedSeasons.Value = Seasons.With(season).All;
    }

    void Delete(Season<TConfig, TProgress> season)
    {
        joinableSeason = null;
        storedSeasons.Value = Seasons.Without(season).All;
    }
}
