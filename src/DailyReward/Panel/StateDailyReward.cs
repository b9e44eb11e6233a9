using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.DailyReward;

/// <summary>The calendar. While today's reward waits one leaves it by claiming.</summary>
public sealed class StateDailyReward : PopUp
{
    const float LineWidth = 892, Gap = 12;
    const float StaysAfterExtra = 2.5f, TellsFor = 3;

    readonly DailyRewardConfig config;
    readonly CoinCounter coins;
    readonly Row days = new("days") { Upright = true, Gap = Gap };
    readonly PushButton claim, claimDouble, claimExtra;
    readonly CloseButton close;
    readonly Label next;
    TodayCard? card;
    Today shown;
    bool isClaiming;

    public StateDailyReward(DailyRewardConfig config)
    {
        this.config = config;
        days.Position = new(0, 706);
        Children =
        [
            new Rays { Y = 820 },
            Panel = new Panel("Daily Reward") { Y = 812, Size = new(1036, 1210), Children = [days] },
            close = new() { Position = new(452, 296), OnClick = Close },
            claim = new("Claim", Look.Leaf) { OnClick = () => Take(Claim.Normal, 1, null) },
            claimDouble = new("Claim x2", Look.Honey)
            {
                Icon = "icons/video", Position = new(204, 1700), Size = new(528, 188),
                OnClick = () => Take(Claim.Normal, 2, "Double reward from DailyReward"),
            },
            claimExtra = new("Get more", Look.Honey)
            {
                Icon = "icons/video", Y = 1700, Size = new(528, 188), OnClick = () => Take(Claim.Extra, 1, "Get more from DailyReward"),
            },
            next = new("", Look.Mark with { Size = 56 }) { Y = 1680 },
            coins = new() { Position = new(-365, 78) },
        ];
    }

    static DateTime Now => TimeServerManager.I.UtcNow;

    public override void OnEnter(bool isAnimated)
    {
        DailyRewardFeature.OnSeen();
        coins.Refresh();
        Fill();
        base.OnEnter(isAnimated);
        Sounds.I.Play("Game Bonus_2_Points", 0.3f);
        Scope.Every(1, Refresh);
        if (shown.Open != Claim.Normal) return;
        card!.Open();
        // A glance at what the last day brings.
        Scope.After(1.6f, () => days.FindAll<DayCell>().LastOrDefault(cell => cell.IsLast)?.Tell().Destroy(TellsFor));
    }

    public override void OnKeyBack()
    {
        if (close.Active) Close();
    }

    /// <summary>The last day of the week before.</summary>
    static int WeekOf(int day) => (day - 1) / DailyRewardConfig.TotalDay * DailyRewardConfig.TotalDay;

    /// <summary>At midnight another day is today.</summary>
    void Refresh()
    {
        if (isClaiming) return;
        var before = shown;
        shown = ClaimCycle.Look(Now);
        if ((shown.Day, shown.Open) == (before.Day, before.Open)) Dress();
        else Fill();
    }

    /// <summary>Today's card stands between the days that are over and those to come.</summary>
    void Fill()
    {
        shown = ClaimCycle.Look(Now);
        days.DestroyChildren();
        var (first, last) = (WeekOf(shown.Day) + 1, WeekOf(shown.Day) + DailyRewardConfig.TotalDay);
        int[] past = [.. Enumerable.Range(first, shown.Day - first)], ahead = [.. Enumerable.Range(shown.Day + 1, last - shown.Day)];
        if (past.Length > 0) days.Add(Line(past, isPast: true));
        card = days.Add(new TodayCard(shown.Day, config.Of(shown.Day), isFirst: past.Length == 0, isLast: ahead.Length == 0));
        card.Gift.Play(shown.Open == Claim.Normal ? "full" : "empty", loops: true);
        if (shown.Open != Claim.Normal) card.TickOff();
        foreach (var line in ahead.Chunk(past.Length == 0 ? 3 : 6)) days.Add(Line(line, isPast: false));
        Dress();
    }

    /// <summary>The last day of the week is twice as wide.</summary>
    Row Line(int[] line, bool isPast)
    {
        var parts = line.Sum(Parts);
        return new()
        {
            Gap = Gap,
            Children =
            [
                .. line.Select(day => new DayCell(day, config.Of(day), isPast,
                    (LineWidth - Gap * (line.Length - 1)) * Parts(day) / parts)),
            ],
        };

        int Parts(int day) => !isPast && day % DailyRewardConfig.TotalDay == 0 ? 2 : 1;
    }

    /// <summary>Shows the buttons for what can be claimed now, or how long that takes.</summary>
    void Dress()
    {
        var (isFilmThere, isNormal) = (RewardedVideo.IsAvailable, shown.Open == Claim.Normal);
        var hasFilms = RewardedVideo.IsThere;
        var isDoubled = isNormal && hasFilms && config.Of(shown.Day).HasReward;
        (claim.Active, claimDouble.Active, claimExtra.Active) = (isNormal, isDoubled, shown.Open == Claim.Extra && hasFilms);
        next.Active = !isNormal && !claimExtra.Active;
        next.Text = $"Next reward in {shown.Countdown}";
        close.Active = !isNormal;
        if (close.Active) ((Panel)Panel!).Ribbon.MakeRoomForKey();
        // Without a film the plain claim is the next step.
        claim.Family = isDoubled && isFilmThere ? Look.Leaf : Look.Honey;
        (claim.Position, claim.Size) = (new Vector2(isDoubled ? -278 : 0, 1700), isDoubled ? new(372, 152) : new Vector2(528, 188));
        claim.Interactable = !isClaiming;
        claimDouble.Interactable = claimExtra.Interactable = !isClaiming && isFilmThere;
    }

    /// <param name="placement">The video that has to be watched for it; none when null.</param>
    void Take(Claim what, int times, string? placement)
    {
        if (isClaiming) return;
        var pressedAt = Now;
        if (ClaimCycle.Look(pressedAt).Open != what)
        {
            // Midnight has just passed, and the button belongs to yesterday.
            Fill();
            return;
        }
        isClaiming = true;
        Dress();
        if (placement is null) Pay(true);
        else RewardedVideo.Watch(placement, Pay);

        void Pay(bool isEarned)
        {
            Reward[] rewards = [];
            if (isEarned && ClaimCycle.TryClaim(what, pressedAt) is { } day)
            {
                rewards = [.. config.Of(day).All.Select(reward => reward with { Quantity = reward.Quantity * times })];
                foreach (var reward in rewards) reward.Grant("daily reward");
                IDailyRewardGame.I.TrackClaim(day, isDoubled: times > 1);
            }
            if (IsActive) Run(Show(rewards, what));
        }
    }

    IEnumerator<Wait> Show(Reward[] rewards, Claim what)
    {
        if (rewards.Length > 0)
        {
            card!.Gift.Play("empty", loops: true);
            yield return Rewards.Show(card.Gift, rewards);
        }
        isClaiming = false;
        Fill();
        if (rewards.Length > 0 && what == Claim.Extra) Scope.After(StaysAfterExtra, Close);
    }
}
