using System.Text.Json.Serialization;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Events;

/// <summary>A live event with seasons. The frame begins a season when one is configured and tells when it is over; the event says what the
/// player does in it. What a season <see cref="Owes"/> follows from its <see cref="Progress"/>, in which is marked, too, what was taken: so it is
/// given once, whenever the game is closed and on whichever device the player is.</summary>
/// <typeparam name="TConfig">Its settings beside the schedule.</typeparam>
/// <typeparam name="TProgress">What the player has in a season: an immutable record that is new in each. Where two devices have changed a number
/// in it, the higher one holds: what decides over rewards should only rise.</typeparam>
/// <param name="info">What it is called.</param>
/// <param name="json">Lists the event's settings, its progress and its <see cref="Events.Season{TConfig, TProgress}"/> by names.</param>
public abstract class SeasonalEvent<TConfig, TProgress>(GameEventInfo info, JsonSerializerContext json) : GameEvent(info)
    where TConfig : DefaultEventConfig
    where TProgress : class, new()
{
    readonly Stored<Dictionary<string, Season<TConfig, TProgress>>> stored = new($"{info.Id}.seasons", [], Fate.Account, json);
    readonly SeasonClock clock = new(info.Id);
    TConfig[] configs = [];

    /// <summary>The season that the player may still join. It is written down only when they do, for all their devices.</summary>
    Season<TConfig, TProgress>? open;

    /// <summary>The settings under which the season began: newer ones only take their place where nobody loses by them.
    /// Null while the player is in no season.</summary>
    public TConfig? Config => Current?.Config;

    /// <summary>Its number, from 1.</summary>
    public int Season => Current?.Number ?? 0;

    public TProgress Progress
    {
        get => Current?.Progress ?? new();
        protected set
        {
            if (Current is { } season) Keep(season with { Progress = value });
        }
    }

    /// <summary>What is left of the season; zero once it is over, and null where that is not known or there is none.</summary>
    public TimeSpan? TimeLeft => Now is { } now && Config?.GetSeasonEndDate(Season) is { } end ? end > now ? end - now : TimeSpan.Zero : null;

    /// <summary>Whoever obtains something for the season should know.</summary>
    public bool EndsToday => TimeLeft < TimeSpan.FromDays(1);

    /// <summary>Not where the season seems to be over or still to come and nobody has told the date: it waits for that.</summary>
    public override bool IsEnableInHomeUI => Config is { } running
        && (Now is not { } now || !(IsAhead(now) || (!MayEnd && running.IsSeasonOver(Season, now))));

    protected override string ButtonText => TimeLeft is { } left ? TimeLeftText.Write(left) : Info.Name;

    /// <summary>Closes a popup as soon as the season that it shows is over.</summary>
    public void CloseWithSeason(PopUp popUp)
    {
        var shown = Current?.Start;
        popUp.Scope.Every(1, () =>
        {
            if (Current?.Start != shown) popUp.Close();
        });
    }

    SeasonList<TConfig, TProgress> Seasons => new(stored.Value, GoOn, Adapt, season => BoxOf(season) is not null);

    Season<TConfig, TProgress>? Current => Seasons.Joined ?? open;

    internal sealed override IEnumerable<OwedBox> Boxes => stored.Value.Values.Select(BoxOf).OfType<OwedBox>();

    /// <summary>Whether the player has something at stake in the season. While not, it follows whatever is configured.</summary>
    protected virtual bool IsTakingPart => true;

    /// <summary>A season has begun, with a new <see cref="Progress"/>; it may begin again while the player is not taking part.</summary>
    protected virtual void OnSeasonBegin() { }

    /// <summary>The season had begun by a wrong clock, and another one runs. What the player has goes along.</summary>
    protected virtual void OnSeasonMoved() { }

    /// <summary>The season is over. Comes every second until the event calls <see cref="LeaveSeason"/>: at once when it only has to pay what
    /// is still owed, later when it first shows the player how the season ended.</summary>
    protected virtual void OnSeasonOver() => LeaveSeason();

    /// <summary>What the player gets in a box for what they have in a season; null for nothing.</summary>
    /// <param name="isLeft">Whether they have left it.</param>
    protected virtual RewardPack? Owes(TConfig config, TProgress progress, bool isLeft) => null;

    /// <summary>What the player has in a season that lasts longer than it was to; null where they cannot go on in it.</summary>
    protected virtual TProgress? GoOn(TProgress progress, TimeSpan longer) => progress;

    /// <summary>What the player has in the running season once newer settings hold in it; null where they hold from the next one on.</summary>
    protected virtual TProgress? Adapt(TProgress progress, TConfig running, TConfig newer) => null;

    /// <summary>The same season once that box was taken.</summary>
    protected virtual TProgress AfterTaking(TConfig config, TProgress progress) => progress;

    /// <summary>What the player has in a season that an earlier version of the game has stored.</summary>
    protected virtual TProgress FromEarlier(TConfig config, TProgress progress) => progress;

    /// <summary>The next one may begin; this one does not again, unless it is made longer.</summary>
    /// <param name="settings">What is still needed of its settings; null for all.</param>
    protected void LeaveSeason(TConfig? settings = null)
    {
        open = null;
        if (Seasons.Joined is not { } left) return;
        Earlier.Delete();
        var until = PresentOf(left) is { Enable: false } ? DateTime.MaxValue : left.End;
        stored.Value = Seasons.Leave(left with { Config = settings ?? left.Config }, until).All;
    }

    internal sealed override bool HasSeason => Config is not null;

    internal sealed override void FetchConfig()
    {
        configs = GameEventConfig.FetchEvents<TConfig>(Info.Id, json);
        if (FindEarlier() is { } found && !stored.Value.ContainsKey(found.Name)) Keep(found);
        if (Current is not { } season) return;
        var newer = PresentOf(season);
        var isUsable = season.Config is { IsValid: true };
        if (!IsTakingPart || (newer is null && !isUsable)) Forget(season);
        // Settings that were good once and are no longer: the player goes on under the present ones, in the season that runs by them.
        else if (!isUsable) Keep(season with { Config = newer, Number = newer!.GetSeason(season.Start), IsGuessed = true });
    }

    internal sealed override void Update(DateTime now)
    {
        if (Current is { IsGuessed: true }) clock.Look();
        if (Config is not null && TimeServerManager.I.IsTold) Settle(now);
        if (Current is { } season && PresentOf(season) is { } newer && Seasons.Renew(season, newer, now) is { } renewed) Keep(renewed);
        if (Config is { } running && MayEnd && (running.IsSeasonOver(Season, now) || PresentOf(Current!) is { Enable: false })) OnSeasonOver();
        if (Config is null && Seasons.Next(configs, now) is { } next) Begin(next);
    }

    /// <summary>When the next season begins, of all that are configured.</summary>
    protected DateTime? NextStart(DateTime now) => configs.Where(config => config.Enable)
        .Select(config => config.GetSeasonStartDate(Math.Max(0, config.GetSeason(now)) + 1)).Where(start => start > now).Min();

    /// <summary>Somebody has told the date; or the season was begun by the device's clock, which has only gone forward since.</summary>
    bool MayEnd => TimeServerManager.I.IsTold || (Current is { IsGuessed: true } && clock.OnlyWentForward);

    bool CanGoOn => GoOn(Progress, TimeSpan.Zero) is not null;

    bool IsAhead(DateTime now) => Current?.IsAhead(now) == true && CanGoOn;

    /// <summary>The settings as they are written now.</summary>
    TConfig? PresentOf(Season<TConfig, TProgress> season) => Array.Find(configs, config => config.Key == season.Key);

    OwedBox? BoxOf(Season<TConfig, TProgress> season) =>
        season is { Config: { } config, Progress: { } progress } && Owes(config, progress, season.IsLeft) is { } pack
            && RewardData.Read(pack.Rewards).Length > 0
            ? new(pack, () => Keep(season with { Progress = AfterTaking(config, progress) })) : null;

    private protected EarlierSeason<TConfig, TProgress> Earlier { get; } = new(info.Id, json);

    private protected virtual Season<TConfig, TProgress>? FindEarlier() =>
        Earlier.Value is { } found ? found with { Progress = FromEarlier(found.Config!, found.Progress!) } : null;

    /// <summary>By now the date is told. Where a wrong clock has begun the season, the player goes on in the one that runs.</summary>
    void Settle(DateTime now)
    {
        var season = Current!;
        if (season.IsGuessed && clock.OnlyWentForward && SeasonClock.IsRight) Keep(season with { IsGuessed = false });
        else if ((season.IsGuessed || IsAhead(now)) && CanGoOn && Seasons.Next(configs, now) is { } present) Move(season, present);
    }

    void Move(Season<TConfig, TProgress> guessed, Season<TConfig, TProgress> present)
    {
        if (present.Start == guessed.Start)
        {
            Keep(guessed with { IsGuessed = false });
            return;
        }
        Forget(guessed);
        Keep(present with { Progress = guessed.Progress });
        OnSeasonMoved();
    }

    void Begin(Season<TConfig, TProgress> next)
    {
        Keep(next with { IsGuessed = !TimeServerManager.I.IsTold });
        clock.Begin();
        OnSeasonBegin();
    }

    void Keep(Season<TConfig, TProgress> season)
    {
        var isOpen = Seasons.Joined is null && !season.IsLeft;
        if (isOpen) open = season;
        if (!isOpen || IsTakingPart) stored.Value = Seasons.With(season).All;
    }

    void Forget(Season<TConfig, TProgress> season)
    {
        open = null;
        stored.Value = Seasons.Without(season).All;
    }
}
