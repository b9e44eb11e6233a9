using System.Text.Json.Serialization;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Events;

/// <summary>A live event with seasons. The frame begins a season when one is configured and tells when it is over; the event says what the
/// player does in it. What is stored in one step is kept or lost together. So hand a reward to <see cref="PendingRewards.Add"/> and note it in
/// the <see cref="Progress"/> in the same step: then it is given once, whenever the game is closed.</summary>
/// <typeparam name="TConfig">Its settings beside the schedule.</typeparam>
/// <typeparam name="TProgress">What the player has in a season: an immutable record that is new in each.</typeparam>
/// <param name="info">What it is called.</param>
/// <param name="json">Lists the event's settings, its progress and its <see cref="Events.Season{TConfig}"/>.</param>
public abstract class SeasonalEvent<TConfig, TProgress>(GameEventInfo info, JsonSerializerContext json) : GameEvent(info)
    where TConfig : DefaultEventConfig
    where TProgress : class, new()
{
    /// <summary>Time zones lie no further apart.</summary>
    static readonly TimeSpan farthestZone = TimeSpan.FromDays(1);

    readonly Stored<Season<TConfig>> season = new($"{info.Id}.season", new("", default, 0, null), Fate.Account, json);
    readonly Stored<TProgress> progress = new($"{info.Id}.progress", new(), Fate.Account, json);
    TConfig[] configs = [];

    /// <summary>The settings under which the season began: they hold until it is left, whatever is configured meanwhile.
    /// Null while the player is in no season.</summary>
    public TConfig? Config => season.Value.Config;

    /// <summary>Its number, from 1.</summary>
    public int Season => season.Value.Number;

    public TProgress Progress { get => progress.Value; protected set => progress.Value = value; }

    /// <summary>What is left of the season; zero once it is over, and null where that is not known or there is none.</summary>
    public TimeSpan? TimeLeft => Now is { } now && Config?.GetSeasonEndDate(Season) is { } end ? end > now ? end - now : TimeSpan.Zero : null;

    /// <summary>Whoever obtains something for the season should know.</summary>
    public bool EndsToday => TimeLeft < TimeSpan.FromDays(1);

    /// <summary>Not where the season seems to be over or still to come and nobody has told the date: it waits for that.</summary>
    public override bool IsEnableInHomeUI => Config is { } running
        && (Now is not { } now || !(IsAhead(now) || (!TimeServerManager.I.IsTold && running.IsSeasonOver(Season, now))));

    protected override string ButtonText => TimeLeft is { } left ? TimeLeftText.Write(left) : Info.Name;

    /// <summary>Closes a popup as soon as the season that it shows is over.</summary>
    public void CloseWithSeason(PopUp popUp)
    {
        var shown = season.Value;
        popUp.Scope.Every(1, () =>
        {
            if (season.Value != shown) popUp.Close();
        });
    }

    /// <summary>Whether the player has something at stake in the season. While not, it follows whatever is configured.</summary>
    protected virtual bool IsTakingPart => true;

    /// <summary>A season has begun, with a new <see cref="Progress"/>; it may begin again while the player is not taking part.</summary>
    protected virtual void OnSeasonBegin() { }

    /// <summary>The season had begun by a wrong clock, and another one runs. What the player has goes along.</summary>
    protected virtual void OnSeasonMoved() { }

    /// <summary>The season is over. Comes every second until the event calls <see cref="LeaveSeason"/>: at once when it only has to pay what
    /// is still owed, later when it first shows the player how the season ended.</summary>
    protected virtual void OnSeasonOver() => LeaveSeason();

    /// <summary>The next one may begin; this one never does again.</summary>
    /// <param name="owed">What the season still owes the player.</param>
    protected void LeaveSeason(params ReadOnlySpan<RewardPack> owed)
    {
        foreach (var pack in owed) PendingRewards.Add(pack);
        LastLeft(season.Value.Key).Value = season.Value.Start;
        season.Value = season.Value with { Config = null };
        progress.Delete();
    }

    internal sealed override void FetchConfig()
    {
        configs = GameEventConfig.FetchEvents<TConfig>(Info.Id, json);
        if (Config is not { } running) return;
        if (!IsTakingPart) season.Delete();
        // Settings that were good once and are no longer: the same season goes on under the present ones.
        else if (!running.IsValid) season.Value = season.Value with { Config = Array.Find(configs, config => config.Key == running.Key) };
    }

    internal sealed override void Update(DateTime now)
    {
        // A clock that is wrong must not end what the player is in.
        if (Config is not null && !TimeServerManager.I.IsTold) return;
        if (Config is not null && (season.Value.IsGuessed || IsAhead(now)) && Next(now) is { } present) Move(present);
        if (Config is { } running && (running.IsSeasonOver(Season, now) || IsSwitchedOff(running))) OnSeasonOver();
        if (Config is null && Next(now) is { } next) Begin(next);
    }

    /// <summary>When the next season begins, of all that are configured.</summary>
    protected DateTime? NextStart(DateTime now) => configs.Where(config => config.Enable)
        .Select(config => config.GetSeasonStartDate(Math.Max(0, config.GetSeason(now)) + 1)).Where(start => start > now).Min();

    bool IsAhead(DateTime now) => season.Value.Start > now + farthestZone;

    bool IsSwitchedOff(TConfig running) => Array.Exists(configs, config => config.Key == running.Key && !config.Enable);

    /// <summary>Of several that run, the last in the list; never one that the player has left.</summary>
    Season<TConfig>? Next(DateTime now)
    {
        foreach (var config in configs.Reverse())
        {
            var number = config.GetSeason(now);
            if (!config.Enable || !config.IsInSeason(now) || config.GetSeasonStartDate(number) is not { } start) continue;
            var left = LastLeft(config.Key).Value;
            if (start > left || left > now + farthestZone) return new(config.Key, start, number, config);
        }
        return null;
    }

    /// <summary>When the last season began that the player has left, of those with these settings.</summary>
    Stored<DateTime> LastLeft(string key) => new($"{Info.Id}.left.{key}", default, Fate.Account);

    /// <summary>By now it is told which season runs: the player's goes on, or they go on in that one.</summary>
    void Move(Season<TConfig> present)
    {
        if (present.Start == season.Value.Start)
        {
            season.Value = season.Value with { IsGuessed = false };
            return;
        }
        season.Value = present;
        OnSeasonMoved();
    }

    void Begin(Season<TConfig> next)
    {
        season.Value = next with { IsGuessed = !TimeServerManager.I.IsTold };
        progress.Delete();
        OnSeasonBegin();
    }
}
