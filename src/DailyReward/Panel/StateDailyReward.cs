using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.DailyReward;

/// <summary>Popup with the calendar of daily rewards. While today's reward can be claimed, the popup cannot be closed.</summary>
public sealed class StateDailyReward : PopUp
{
    const float RowWidth = 892, Gap = 12;
    /// <summary>In seconds. The popup closes by itself only after an extra reward.</summary>
    const float CloseDelay = 2.5f, LastDayPreviewTime = 3;

    readonly DailyRewardConfig config;
    readonly Row calendar = new("days") { IsVertical = true, Gap = Gap };
    readonly PushButton claimButton, doubleButton, extraButton;
    readonly CloseButton closeButton;
    readonly Label nextRewardLabel, goalLabel;
    TodayCard? todayCard;
    StreakStatus today;
    bool isClaiming;

    public StateDailyReward(DailyRewardConfig config)
    {
        this.config = config;
        calendar.Position = new(0, 706);
        Children =
        [
            new Rays { Y = 820 },
            Panel = new Panel("Daily Reward") { Y = 812, Size = new(1036, 1210), Children = [calendar] },
            closeButton = new() { Position = new(456, 282), OnClick = OnKeyBack },
            claimButton = new("Claim", Look.Leaf) { OnClick = () => ClaimReward(Claim.Normal, 1, null) },
            doubleButton = new("Claim x2", Look.Honey)
            {
                Icon = "icons/video", Position = new(204, 1700), Size = new(528, 188),
                OnClick = () => ClaimReward(Claim.Normal, 2, "Double reward from DailyReward"),
            },
            extraButton = new("Get more", Look.Honey)
            {
                Icon = "icons/video", Y = 1700, Size = new(528, 188), OnClick = () => ClaimReward(Claim.Extra, 1, "Get more from DailyReward"),
            },
            nextRewardLabel = new("", Look.OutlinedText with { Size = 56 }) { Y = 1680 },
            goalLabel = new("", Look.OutlinedText with { Size = 44 }) { Y = 1844 },
            new CoinCounter { Position = new(-365, 78) },
        ];
    }

    static DateTime Now => TimeServerManager.I.UtcNow;

    public override void OnEnter(bool isAnimated)
    {
        BuildCalendar();
        base.OnEnter(isAnimated);
        Sounds.I.Play("Game Bonus_2_Points", 0.3f);
        Scope.Every(1, Refresh);
        if (today.Claimable != Claim.Normal) return;
        todayCard!.Open();
        // Briefly show the rewards of the week's final day.
        Scope.After(1.6f, () => calendar.FindAll<DayCell>().LastOrDefault(cell => cell.IsLastDay)?.ShowRewards().Destroy(LastDayPreviewTime));
    }

    public override void OnExit(bool isAnimated)
    {
        DailyRewardFeature.OnSeen();
        base.OnExit(isAnimated);
    }

    public override void OnKeyBack()
    {
        // The popup may have been open since yesterday, while the computer slept.
        Refresh();
        if (closeButton.Active) Close();
    }

    /// <summary>Returns the day of the streak on which the previous week ended; 0 in the first week.</summary>
    static int GetPreviousWeekEnd(int day) => (day - 1) / DailyRewardConfig.TotalDay * DailyRewardConfig.TotalDay;

    /// <summary>Updates the buttons, and rebuilds the calendar if the day or the claimable reward has changed.</summary>
    void Refresh()
    {
        if (isClaiming) return;
        var previous = today;
        today = ClaimStreak.GetToday(Now);
        if ((today.Day, today.Claimable) == (previous.Day, previous.Claimable)) UpdateButtons();
        else BuildCalendar();
    }

    void BuildCalendar()
    {
        today = ClaimStreak.GetToday(Now);
        calendar.DestroyChildren();
        var (firstDay, lastDay) = (GetPreviousWeekEnd(today.Day) + 1, GetPreviousWeekEnd(today.Day) + DailyRewardConfig.TotalDay);
        int[] past = [.. Enumerable.Range(firstDay, today.Day - firstDay)], future = [.. Enumerable.Range(today.Day + 1, lastDay - today.Day)];
        if (past.Length > 0) calendar.Add(CreateRow(past, isPast: true));
        todayCard = calendar.Add(new TodayCard(today.Day, config.GetRewards(today.Day), isTopRow: past.Length == 0, isLastDay: future.Length == 0));
        todayCard.Gift.Play(today.Claimable == Claim.Normal ? "full" : "empty", loops: true);
        if (today.Claimable != Claim.Normal) todayCard.ShowCheck();
        goalLabel.Text = future.Length > 0 ? $"Come every day to reach Day {NumberLabel.GroupThousands(lastDay)}" : "";
        foreach (var rowDays in future.Chunk(past.Length == 0 ? 3 : 6)) calendar.Add(CreateRow(rowDays, isPast: false));
        UpdateButtons();
    }

    Row CreateRow(int[] rowDays, bool isPast)
    {
        var totalRelativeWidth = rowDays.Sum(GetRelativeWidth);
        return new()
        {
            Gap = Gap,
            Children =
            [
                .. rowDays.Select(day => new DayCell(day, config.GetRewards(day), isPast,
                    (RowWidth - Gap * (rowDays.Length - 1)) * GetRelativeWidth(day) / totalRelativeWidth)),
            ],
        };

        int GetRelativeWidth(int day) => !isPast && day % DailyRewardConfig.TotalDay == 0 ? 2 : 1;
    }

    /// <summary>Shows buttons for what can be claimed now, or the time until the next reward.</summary>
    void UpdateButtons()
    {
        var (isVideoAvailable, canClaimNormal) = (RewardedVideo.IsAvailable, today.Claimable == Claim.Normal);
        var isVideoSupported = RewardedVideo.IsSupported;
        var offersDouble = canClaimNormal && isVideoSupported && config.GetRewards(today.Day).CanDouble;
        (claimButton.Active, doubleButton.Active, extraButton.Active) =
            (canClaimNormal, offersDouble, today.Claimable == Claim.Extra && isVideoSupported);
        nextRewardLabel.Active = !canClaimNormal && !extraButton.Active;
        nextRewardLabel.Text = $"Next reward in {today.Countdown}";
        closeButton.Active = !canClaimNormal;
        if (closeButton.Active) ((Panel)Panel!).Ribbon.ReserveRightEnd();
        // Highlight the normal claim button while the reward cannot be doubled.
        claimButton.Colors = offersDouble && isVideoAvailable ? Look.Leaf : Look.Honey;
        (claimButton.Position, claimButton.Size) = (new Vector2(offersDouble ? -278 : 0, 1700), offersDouble ? new(372, 152) : new Vector2(528, 188));
        claimButton.Interactable = !isClaiming;
        doubleButton.Interactable = extraButton.Interactable = !isClaiming && isVideoAvailable;
    }

    /// <param name="placement">Tracking name of the video to watch first; null for no video.</param>
    void ClaimReward(Claim claim, int factor, string? placement)
    {
        if (isClaiming) return;
        var pressedAt = Now;
        if (ClaimStreak.GetToday(pressedAt) is var current && (current.Day, current.Claimable) != (today.Day, claim))
        {
            // Midnight has probably passed since the calendar was updated: show the new day's reward first.
            BuildCalendar();
            return;
        }
        isClaiming = true;
        UpdateButtons();
        if (placement is null) Pay(true);
        else RewardedVideo.Watch(placement, Pay);

        void Pay(bool isEarned) => Rewards.Claim(() =>
        {
            Reward[] rewards = [];
            if (isEarned && ClaimStreak.TryClaim(claim, pressedAt) is { } day)
            {
                rewards = [.. config.GetRewards(day).All.Select(reward => reward with { Quantity = reward.Quantity * factor })];
                foreach (var reward in rewards) reward.Grant("daily reward");
                IDailyRewardHost.I.TrackClaim(day, isDoubled: factor > 1);
            }
            if (IsActive) Run(FinishClaim(rewards, claim));
        });
    }

    IEnumerator<Wait> FinishClaim(Reward[] rewards, Claim claim)
    {
        if (rewards.Length > 0)
        {
            todayCard!.Gift.Play("empty", loops: true);
            yield return Rewards.Show(todayCard.Gift, rewards);
        }
        isClaiming = false;
        BuildCalendar();
        if (rewards.Length > 0 && claim == Claim.Extra) Scope.After(CloseDelay, OnKeyBack);
    }
}
