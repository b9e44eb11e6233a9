using System.Security.Cryptography;
using System.Text.Json;
using System.Text.Json.Serialization;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Events;

/// <summary>Base class of live events with seasons. Derived classes define what the player does in them, and record claimed rewards in
/// <see cref="Progress"/>.</summary>
/// <typeparam name="TConfig">Configuration: the schedule and the event's own settings.</typeparam>
/// <typeparam name="TProgress">The player's progress in a season. Numbers that decide about rewards must only increase: if two devices have changed a
/// number, the higher one is kept.</typeparam>
/// <param name="info">ID and name of the event.</param>
/// <param name="jsonContext">Serializer context that contains the configuration, the progress and a dictionary of seasons.</param>
public abstract class SeasonalEvent<TConfig, TProgress>(GameEventInfo info, JsonSerializerContext jsonContext) : GameEvent(info)
    where TConfig : DefaultEventConfig
    where TProgress : class, new()
{
    readonly Stored<Dictionary<string, Season<TConfig, TProgress>>> storedSeasons = new($"{info.Id}.seasons", [], StorageScope.Account, jsonContext);
    readonly SeasonClock deviceClock = new(info.Id);
    TConfig[] configs = [];

    /// <summary>The season that the player can join. Not used after they have joined.</summary>
    Season<TConfig, TProgress>? joinableSeason;

    /// <summary>Configuration of the current season; null if there is none.</summary>
    public TConfig? Config => CurrentSeason?.Config;

    /// <summary>Number of the current season, from 1; 0 if there is none.</summary>
    public int SeasonNumber => CurrentSeason?.Number ?? 0;

    /// <inheritdoc cref="Season{TConfig, TProgress}.TurnNumber"/>
    protected int TurnNumber => CurrentSeason?.TurnNumber ?? 0;

    /// <summary>The player's progress in the current season. Changes are saved once the player takes part.</summary>
    public TProgress Progress
    {
        get => CurrentSeason?.Progress ?? new();
        protected set
        {
            if (CurrentSeason is { } season) Save(season with { Progress = value });
        }
    }

    /// <summary>Time until the season ends, or zero after its end. Null if the current date is unknown or there is no season.</summary>
    public TimeSpan? TimeLeft => Now is { } now && Config?.GetSeasonEndDate(SeasonNumber) is { } end
        ? end > now ? TimeServerManager.I.GetTimeUntil(end) : TimeSpan.Zero : null;

    /// <summary>Whether the season ends before or at midnight.</summary>
    public bool EndsToday => Now is { } now && Config?.GetSeasonEndDate(SeasonNumber) <= now.Date.AddDays(1);

    /// <summary>Whether there is a current season. False if a wrong clock may have begun it.</summary>
    public override bool IsEnableInHomeUI => Config is not null && (Now is not { } now || !CanMoveToEarlierSeason(now));

    /// <summary>False also if the season is over by the device's clock only: its result has to wait for a time server.</summary>
    protected override bool IsOnline => base.IsOnline
        && !(Now is { } now && Config is { } config && !CanEndSeason && config.IsSeasonOver(SeasonNumber, now));

    protected override string ButtonText =>
        !IsOnline ? "No Internet" : TimeLeft is { } left ? TimeLeftText.Format(left) : Info.Name;

    /// <summary>Closes the popup when the player leaves the current season or moves to another one.</summary>
    public void CloseWithSeason(PopUp popUp)
    {
        var shownStart = CurrentSeason?.Start;
        popUp.Scope.Every(1, () =>
        {
            if (CurrentSeason?.Start != shownStart) popUp.Close();
        });
    }

    SeasonList<TConfig, TProgress> Seasons =>
        new(storedSeasons.Value, ContinueInExtendedSeason,
            (progress, oldConfig, newConfig) => ApplyChanges(progress, oldConfig, newConfig) is { } changed && HasChanged(newConfig) ? changed : null,
            season => GetPendingBox(season) is not null, HasChanged, IsProgressKept);

    /// <summary>The season that the player is in, even if its end has passed. Otherwise the one that they can join.</summary>
    Season<TConfig, TProgress>? CurrentSeason => Seasons.Joined ?? joinableSeason;

    internal sealed override IEnumerable<PendingBox> PendingBoxes => storedSeasons.Value.Values.Select(GetPendingBox).OfType<PendingBox>();

    /// <summary>Whether the player has joined the season or made progress in it. Until then, changed settings apply at once.</summary>
    protected virtual bool IsTakingPart => true;

    /// <summary>Whether the progress is kept if the event is disabled and enabled again during a season.</summary>
    protected virtual bool IsProgressKept => false;

    /// <summary>Called when a season begins or resumes, possibly several times for the same season.</summary>
    protected virtual void OnSeasonBegin() { }

    /// <summary>Called when the player's progress has moved to the correct season, because a wrong clock had begun another one.</summary>
    protected virtual void OnSeasonMoved() { }

    /// <summary>Called repeatedly when the season is over or the event is disabled, until the event calls <see cref="LeaveSeason"/>. Override it to
    /// show the result first.</summary>
    protected virtual void OnSeasonOver() => LeaveSeason();

    /// <summary>Returns the rewards earned in a season and not claimed yet; null or an empty pack if there are none.</summary>
    /// <param name="turnNumber">Number of the season that only selects what the seasons use in turn, as <see cref="TurnNumber"/> does.</param>
    /// <param name="hasLeft">Whether the player has left the season.</param>
    protected virtual RewardPack? GetPendingRewards(TConfig config, int turnNumber, TProgress progress, bool hasLeft) => null;

    /// <summary>Returns the progress for an extended season; null if the player cannot continue in it. The extension can be zero.</summary>
    protected virtual TProgress? ContinueInExtendedSeason(TProgress progress, TimeSpan extension) => progress;

    /// <summary>Applies what changed settings change during a season, apart from its end, and returns the progress that fits them. Everything else
    /// applies from the next season. Returns null if there is nothing to change for now.</summary>
    protected virtual (TProgress Progress, TConfig Config)? ApplyChanges(TProgress progress, TConfig oldConfig, TConfig newConfig) => null;

    /// <summary>Returns the progress with all pending rewards marked as claimed.</summary>
    protected virtual TProgress WithRewardsClaimed(TConfig config, TProgress progress) => progress;

    /// <summary>Ends the season for the player, so that the next one can begin.</summary>
    /// <param name="reducedConfig">Configuration without the parts that are no longer needed, to store with the season; null to store all of
    /// it.</param>
    protected void LeaveSeason(TConfig? reducedConfig = null)
    {
        joinableSeason = null;
        if (Seasons.Joined is not { } season) return;
        LegacyData.Delete();
        // If a wrong clock has ended the season too early, it can begin again.
        if (season.IsGuessed) GetAppliedHash(season.Config!).Delete();
        // The maximum date marks a season that was left because the event was disabled. It may be enabled again by now.
        var plannedEnd = Now < season.End ? DateTime.MaxValue : season.End;
        storedSeasons.Value = Seasons.Leave(season with { Config = reducedConfig ?? season.Config }, plannedEnd).All;
    }

    internal sealed override bool HasSeason => Config is not null;

    internal sealed override void ReadConfig()
    {
        configs = GameEventConfig.FetchEvents<TConfig>(Info.Id, jsonContext);
        // Another device may have left the season already. It must still begin again here once the event is enabled.
        foreach (var config in configs.Where(config => !config.Enable)) MarkApplied(config);
        if (ImportLegacySeason() is { } legacySeason && !storedSeasons.Value.ContainsKey(legacySeason.Name))
            storedSeasons.Value = Seasons.With(legacySeason).All;
        if (CurrentSeason is not { } season) return;
        var newConfig = FindConfig(season);
        var isConfigValid = season.Config is { IsValid: true };
        if (!IsTakingPart || (!isConfigValid && newConfig is not { IsValid: true })) Delete(season);
        // The stored configuration is invalid. Use the current one, and its season number for the same start date.
        else if (!isConfigValid) Save(season with { Config = newConfig, Number = newConfig!.GetSeason(season.Start), IsGuessed = true });
        // Another device with the same settings may have begun the season. If it was ended because the event was disabled, another one can follow.
        else if (CanContinue && newConfig is not null && GetHash(newConfig) == GetHash(season.Config!)) MarkApplied(newConfig);
    }

    internal sealed override void Update(DateTime now)
    {
        if (CurrentSeason is { IsGuessed: true }) deviceClock.Update();
        if (Config is not null && TimeServerManager.I.IsTrusted) CorrectSeason(now);
        if (CurrentSeason is { } season && FindConfig(season) is { } newConfig)
        {
            var updated = Seasons.WithConfig(season, newConfig, now);
            if (updated is not null) Save(updated);
            // Some changes wait until all rewards are claimed.
            if (updated is not null && GetPendingBox(updated) is null) MarkApplied(newConfig);
        }
        if (Config is { } config && CanEndSeason && (config.IsSeasonOver(SeasonNumber, now) || FindConfig(CurrentSeason!) is { Enable: false }))
        {
            if (Seasons.WasRemoved(CurrentSeason!, now)) Delete(CurrentSeason!);
            else OnSeasonOver();
        }
        if (Config is null && Seasons.FindJoinable(configs, now) is { } next) BeginSeason(next);
    }

    /// <summary>Returns the start and the configuration of the next season; both are null if there is none. As always, the last one in the settings
    /// replaces others of the same time.</summary>
    protected (DateTime? Start, TConfig? Config) FindNextSeason(DateTime now) => configs.Reverse().Where(config => config.Enable)
        .Select(config => (Start: config.GetSeasonStartDate(Math.Max(0, config.GetSeason(now)) + 1), (TConfig?)config))
        .Where(season => season.Start > now).OrderBy(season => season.Start).FirstOrDefault();

    /// <summary>Whether the date is reliable enough to end a season.</summary>
    bool CanEndSeason => TimeServerManager.I.IsTrusted || (CurrentSeason is { IsGuessed: true } && deviceClock.WasNeverSetBack);

    /// <summary>Whether the player could continue in another season with their progress.</summary>
    bool CanContinue => ContinueInExtendedSeason(Progress, TimeSpan.Zero) is not null;

    /// <summary>Whether the season is in the future and the player could continue in another one.</summary>
    bool CanMoveToEarlierSeason(DateTime now) => CurrentSeason?.IsInFuture(now) == true && CanContinue;

    /// <summary>Returns the current configuration of a season; null if it was removed from the settings.</summary>
    TConfig? FindConfig(Season<TConfig, TProgress> season) => Array.Find(configs, config => config.Key == season.Key);

    PendingBox? GetPendingBox(Season<TConfig, TProgress> season) =>
        season is { Config: { } config, Progress: { } progress } && GetPendingRewards(config, season.TurnNumber, progress, season.IsLeft) is { } pack
            && RewardData.ToRewards(pack.Rewards).Length > 0
            ? new(pack, () => Save(season with { Progress = WithRewardsClaimed(config, progress) })) : null;

    private protected LegacySeason<TConfig, TProgress> LegacyData { get; } = new(info.Id, jsonContext);

    /// <summary>Returns the season that an earlier version of the game has stored; null if there is none.</summary>
    private protected virtual Season<TConfig, TProgress>? ImportLegacySeason() => LegacyData.Value;

    /// <summary>Whether a configuration has changed since this device last applied it to a season. Devices with different settings would otherwise
    /// undo each other's changes forever.</summary>
    bool HasChanged(TConfig config) => GetAppliedHash(config).Value != GetHash(config);

    void MarkApplied(TConfig config) => GetAppliedHash(config).Value = GetHash(config);

    static Stored<string> GetAppliedHash(TConfig config) => new($"Applied.{config.Key}", "", StorageScope.Device);

    string GetHash(TConfig config) =>
        Convert.ToHexString(SHA256.HashData(JsonSerializer.SerializeToUtf8Bytes(config, typeof(TConfig), jsonContext)));

    /// <summary>Moves the player to the correct season if a wrong clock had begun the current one.</summary>
    void CorrectSeason(DateTime now)
    {
        var season = CurrentSeason!;
        if (season.IsGuessed && deviceClock.WasNeverSetBack && SeasonClock.IsCorrect) Save(season with { IsGuessed = false });
        else if ((season.IsGuessed || CanMoveToEarlierSeason(now)) && CanContinue && Seasons.FindJoinable(configs, now) is { } actual)
            MoveToSeason(season, actual);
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
        deviceClock.Begin();
        OnSeasonBegin();
    }

    /// <summary>Stores a season. One that the player has not joined yet is only kept in memory.</summary>
    void Save(Season<TConfig, TProgress> season)
    {
        var isJoinable = Seasons.Joined is null && !season.IsLeft;
        if (isJoinable) joinableSeason = season;
        if (!isJoinable || IsTakingPart) storedSeasons.Value = Seasons.With(season).All;
        // Another device may end the season because its settings disable the event. The season must not begin again here then. But a season that
        // follows a disabled one has to begin again after a restart of the game, because it is not stored until the player joins it.
        if (isJoinable && (season.Restarts == 0 || IsTakingPart) && FindConfig(season) is { } config) MarkApplied(config);
    }

    void Delete(Season<TConfig, TProgress> season)
    {
        joinableSeason = null;
        storedSeasons.Value = Seasons.Without(season).All;
    }
}
