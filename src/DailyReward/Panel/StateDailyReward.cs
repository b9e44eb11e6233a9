using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.DailyReward;

/// <summary>The calendar of daily rewards. It can only be closed after today's reward was claimed.</summary>
public sealed class StateDailyReward : PopUp
{
    const float LineWidth = 892, Gap = 12;
    const float CloseDelay = 2.5f, PreviewTime = 3;

    readonly DailyRewardConfig config;
    readonly CoinCounter coins;
    readonly Row days = new("days") { IsVertical = true, Gap = Gap };
    readonly PushButton claim, claimDouble, claimExtra;
    readonly CloseButton close;
    readonly Label nextRewardLabel;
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
            claim = new("Claim", Look.Leaf) { OnClick = () => ClaimReward(Claim.Normal, 1, null) },
            claimDouble = new("Claim x2", Look.Honey)
            {
                Icon = "icons/video", Position = new(204, 1700), Size = new(528, 188),
                OnClick = () => ClaimReward(Claim.Normal, 2, "Double reward from DailyReward"),
            },
            claimExtra = new("Get more", Look.Honey)
            {
                Icon = "icons/video", Y = 1700, Size = new(528, 188), OnClick = () => ClaimReward(Claim.Extra, 1, "Get more from DailyReward"),
            },
            nextRewardLabel = new("", Look.OutlinedText with { Size = 56 }) { Y = 1680 },
            coins = new() { Position = new(-365, 78) },
        ];
    }

    static DateTime Now => TimeServerManager.I.UtcNow;

    public override void OnEnter(bool isAnimated)
    {
        DailyRewardFeature.OnSeen();
        coins.Refresh();
        BuildCalendar();
        base.OnEnter(isAnimated);
        Sounds.I.Play("Game Bonus_2_Points", 0.3f);
        Scope.Every(1, Refresh);
        if (shown.Claimable != Claim.Normal) return;
        card!.Open();
        // Briefly show the rewards of the week's final day.
        Scope.After(1.6f, () => days.FindAll<DayCell>().LastOrDefault(cell => cell.IsLast)?.ShowRewards().Destroy(PreviewTime));
    }

    public override void OnKeyBack()
    {
        if (close.Active) Close();
    }

    /// <summary>Returns the last day of the previous week.</summary>
    static int GetPreviousWeekEnd(int day) => (day - 1) / DailyRewardConfig.TotalDay * DailyRewardConfig.TotalDay;

    /// <summary>Updates the buttons, or the whole calendar after midnight.</summary>
    void Refresh()
    {
        if (isClaiming) return;
        var before = shown;
        shown = ClaimCycle.GetToday(Now);
        if ((shown.Day, shown.Claimable) == (before.Day, before.Claimable)) UpdateButtons();
        else BuildCalendar();
    }

    /// <summary>Builds the calendar, with today's card between past and future days.</summary>
    void BuildCalendar()
    {
        shown = ClaimCycle.GetToday(Now);
        days.DestroyChildren();
        var (first, last) = (GetPreviousWeekEnd(shown.Day) + 1, GetPreviousWeekEnd(shown.Day) + DailyRewardConfig.TotalDay);
        int[] past = [.. Enumerable.Range(first, shown.Day - first)], future = [.. Enumerable.Range(shown.Day + 1, last - shown.Day)];
        if (past.Length > 0) days.Add(CreateRow(past, isPast: true));
        card = days.Add(new TodayCard(shown.Day, config.GetRewards(shown.Day), isFirst: past.Length == 0, isLast: future.Length == 0));
        card.Gift.Play(shown.Claimable == Claim.Normal ? "full" : "empty", loops: true);
        if (shown.Claimable != Claim.Normal) card.ShowCheck();
        foreach (var line in future.Chunk(past.Length == 0 ? 3 : 6)) days.Add(CreateRow(line, isPast: false));
        UpdateButtons();
    }

    /// <summary>Builds a row of days. The last day of the week is twice as wide.</summary>
    Row CreateRow(int[] line, bool isPast)
    {
        var totalRelativeWidth = line.Sum(GetRelativeWidth);
        return new()
        {
            Gap = Gap,
            Children =
            [
                .. line.Select(day => new DayCell(day, config.GetRewards(day), isPast,
                    (LineWidth - Gap * (line.Length - 1)) * GetRelativeWidth(day) / totalRelativeWidth)),
            ],
        };

        int GetRelativeWidth(int day) => !isPast && day % DailyRewardConfig.TotalDay == 0 ? 2 : 1;
    }

    /// <summary>Shows buttons for what can be claimed now, or the time until the next reward.</summary>
    void UpdateButtons()
    {
        var (isVideoAvailable, canClaim) = (RewardedVideo.IsAvailable, shown.Claimable == Claim.Normal);
        var hasVideos = RewardedVideo.IsSupported;
        var canDouble = canClaim && hasVideos && config.GetRewards(shown.Day).HasReward;
        (claim.Active, claimDouble.Active, claimExtra.Active) = (canClaim, canDouble, shown.Claimable == Claim.Extra && hasVideos);
        nextRewardLabel.Active = !canClaim && !claimExtra.Active;
        nextRewardLabel.Text = $"Next reward in {shown.Countdown}";
        close.Active = !canClaim;
        if (close.Active) ((Panel)Panel!).Ribbon.ReserveRightEnd();
        // Without a video, highlight the simple claim.
        claim.Colors = canDouble && isVideoAvailable ? Look.Leaf : Look.Honey;
        (claim.Position, claim.Size) = (new Vector2(canDouble ? -278 : 0, 1700), canDouble ? new(372, 152) : new Vector2(528, 188));
        claim.Interactable = !isClaiming;
        claimDouble.Interactable = claimExtra.Interactable = !isClaiming && isVideoAvailable;
    }

    /// <param name="placement">Placement of the video to watch first; null for none.</param>
    void ClaimReward(Claim claim, int factor, string? placement)
    {
        if (isClaiming) return;
        var pressedAt = Now;
        if (ClaimCycle.GetToday(pressedAt).Claimable != claim)
        {
            // Midnight has just passed: the button is that of yesterday.
            BuildCalendar();
            return;
        }
        isClaiming = true;
        UpdateButtons();
        if (placement is null) Pay(true);
        else RewardedVideo.Watch(placement, Pay);

        void Pay(bool wasWatched) => Rewards.Claim(() =>
        {
            Reward[] rewards = [];
            if (wasWatched && ClaimCycle.TryClaim(claim, pressedAt) is { } day)
            {
                rewards = [.. config.GetRewards(day).All.Select(reward => reward with { Quantity = reward.Quantity * factor })];
                foreach (var reward in rewards) reward.Grant("daily reward");
                IDailyRewardGame.I.TrackClaim(day, isDoubled: factor > 1);
            }
            if (IsActive) Run(Show(rewards, claim));
        });
    }

    IEnumerator<Wait> Show(Reward[] rewards, Claim claim)
    {
        if (rewards.Length > 0)
        {
            card!.Gift.Play("empty", loops: true);
            yield return Rewards.Show(card.Gift, rewards);
        }
        isClaiming = false;
        BuildCalendar();
        if (rewards.Length > 0 && claim == Claim.Extra) Scope.After(CloseDelay, Close);
    }
}
