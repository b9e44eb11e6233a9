using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Tools;

/// <summary>Tracks the player's steps in the mission pass (a monthly event), and the coins in its unclaimed gifts.</summary>
sealed class MissionPassTracker(SimulatedPlayer player)
{
    const string Steps = "steps", BankSteps = "steps in the bank", UnclaimedCoins = "coins in open gifts", Source = "Mission Pass";

    public static readonly TrackedAmount[] TrackedAmounts =
    [
        new(Steps, () => Pass.Progress.Steps),
        new(BankSteps, () => Pass.Progress.BonusBankLevel),
        new(UnclaimedCoins, () => Pass.State.UnclaimedRewards.Where(reward => reward.Kind == Rewards.I.Coins).Sum(reward => reward.Quantity)
            + PendingRewards.Packs.Where(pack => pack.Reason == Source)
                .Sum(pack => pack.Rewards.Where(reward => reward.Type == "C").Sum(reward => reward.Amount))),
    ];

    DateTime? seasonStart;
    bool hasOpenedScreen, hasBoughtPass;

    /// <summary>The season in which the settings disabled the pass, and the progress until then. It counts again if the pass is enabled in the same
    /// season.</summary>
    (DateTime? SeasonStart, int Steps, int BankSteps, bool HasOpenedScreen, bool HasBoughtPass) interruptedPass;

    static MissionPassGameEvent Pass => Features.I.Get<MissionPassGameEvent>();

    /// <summary>Whether the game has stored the season. Until then, it begins again at each start.</summary>
    bool IsSeasonStored => seasonStart is not null && (hasOpenedScreen || player.Ledger.GetExpected(Steps) > 0);

    /// <summary>Handles the end of a season and the beginning of a new one.</summary>
    public void UpdateSeason()
    {
        var (previousStart, start) =
            (seasonStart, player.GetSeasonStart(Pass.Config, Pass.SeasonNumber, IsSeasonStored ? seasonStart : null));
        if (previousStart == start) return;
        seasonStart = start;
        if (start < (previousStart ?? interruptedPass.SeasonStart))
        {
            foreach (var tracked in TrackedAmounts) player.Ledger.AcceptStored(tracked.Name);
            (hasOpenedScreen, hasBoughtPass) = (Pass.Progress.OpenCount > 0, Pass.Progress.HasPass);
            return;
        }
        var (steps, bankSteps) = (player.Ledger.GetExpected(Steps), player.Ledger.GetExpected(BankSteps));
        player.Record(Steps, -steps, "new month");
        player.Record(BankSteps, -bankSteps, "new month");
        if (!hasOpenedScreen) player.Record(UnclaimedCoins, -player.Ledger.GetExpected(UnclaimedCoins), "new month");
        if (start is null)
        {
            // The coins of a full bank have become a gift, so the bank begins again at 0.
            interruptedPass = (previousStart, steps, bankSteps == BonusBank.DefaultSteps ? 0 : bankSteps, hasOpenedScreen, hasBoughtPass);
            return;
        }
        if (start == interruptedPass.SeasonStart)
        {
            // A wrong clock may have begun another season meanwhile.
            (hasOpenedScreen, hasBoughtPass) = (interruptedPass.HasOpenedScreen, interruptedPass.HasBoughtPass);
            player.Record(Steps, interruptedPass.Steps, "enabled again");
            player.Record(BankSteps, interruptedPass.BankSteps, "enabled again");
            if (!hasOpenedScreen) player.Record(UnclaimedCoins, GetEarnedCoins(interruptedPass.Steps), "enabled again");
            return;
        }
        hasOpenedScreen = hasBoughtPass = false;
        player.Record(UnclaimedCoins, GetCoinsUpTo(0, isVip: false), "new month");
    }

    public void OnCrashed()
    {
        if (!IsSeasonStored) seasonStart = null;
    }

    public void OnWin(int level)
    {
        if (Pass.Config is null || level < Pass.LevelRequired) return;
        // The pass may have begun during the level.
        if (seasonStart is null) UpdateSeason();
        var (previousSteps, maxSteps) = (player.Ledger.GetExpected(Steps), Pass.State.Plan.Length);
        var newSteps = Math.Min(previousSteps + MissionPassGameEvent.StepsPerWin, maxSteps);
        player.Record(Steps, newSteps - previousSteps, "won");
        player.Record(UnclaimedCoins, GetEarnedCoins(newSteps) - GetEarnedCoins(previousSteps), "won");
        if (!hasBoughtPass || previousSteps < maxSteps) return;
        var wasFull = player.Ledger.GetExpected(BankSteps) == BonusBank.DefaultSteps;
        player.RecordUpTo(BankSteps, MissionPassGameEvent.StepsPerWin, BonusBank.DefaultSteps, "won");
        if (!wasFull && player.Ledger.GetExpected(BankSteps) == BonusBank.DefaultSteps) player.Record(UnclaimedCoins, BonusBank.DefaultCoins, "won");
    }

    /// <summary>Claims one of the visible gifts, opens the shop of the pass, plays, or leaves.</summary>
    public void ClaimOrLeave(GameState screen)
    {
        UpdateSeason();
        hasOpenedScreen = true;
        player.Input.Wait(4);
        if (StateManager.I.ShowingPopups.LastOrDefault() != screen) return;
        var claimButton = screen.FindAll<PushButton>().FirstOrDefault(button =>
            button is { Text: "CLAIM", IsActive: true, Interactable: true } && player.Game.Pointers.HitTest(button.CanvasArea.Center) == button);
        // Gifts can be claimed only with a network.
        if (claimButton is not null && TimeServerManager.CheckInternetConnection() && player.Random.Next(6) > 0) Claim(claimButton);
        else if (player.Random.Next(2) == 0) HomeActions.Leave(player, screen);
        else player.Tap(screen, hasBoughtPass ? "PLAY" : "GET THE PASS");
    }

    public void BuyPassOrLeave(GameState screen)
    {
        // The settings may have replaced the pass since the player last saw it.
        UpdateSeason();
        if (seasonStart?.Month % 2 == 0 || screen.Find<BuyButton>() is not { Text: LocalStore.BuyText } button)
        {
            HomeActions.Leave(player, screen);
            return;
        }
        hasBoughtPass = true;
        player.Record(UnclaimedCoins, GetCoinsUpTo(player.Ledger.GetExpected(Steps), isVip: true), "pass");
        player.Tap(button);
    }

    /// <summary>Called when the player claims gifts. Subtracts the coins on a card or in a popup from the unclaimed ones.</summary>
    public void OnClaimed(Node gift)
    {
        foreach (var coins in gift.FindAll<RewardView>().Where(view => view.Reward.Kind == Rewards.I.Coins))
            player.Record(UnclaimedCoins, -SimulatedPlayer.ParseAmount(coins.Text), "claimed");
    }

    void Claim(PushButton button)
    {
        if (button.FindParent<GiftCard>() is { } card)
        {
            foreach (var reward in card.FindAll<RewardView>()) player.Record(reward, 1, Source);
            OnClaimed(card);
        }
        else
        {
            player.Record(Stock.Coins.Name, BonusBank.DefaultCoins, Source);
            player.Record(UnclaimedCoins, -BonusBank.DefaultCoins, "claimed");
            player.Record(BankSteps, -BonusBank.DefaultSteps, "claimed");
        }
        player.Tap(button);
        player.Input.Wait(2);
    }

    int GetEarnedCoins(int steps) => GetCoinsUpTo(steps, isVip: false) + (hasBoughtPass ? GetCoinsUpTo(steps, isVip: true) : 0);

    /// <summary>Returns the coins at all checkpoints up to this step, either in the free gifts or in those of the bought pass.</summary>
    static int GetCoinsUpTo(int steps, bool isVip)
    {
        var coins = 0;
        foreach (var point in Pass.State.Plan.CheckPoints)
        {
            steps -= point.Target;
            if (steps < 0) break;
            coins += (isVip ? point.Vip : point.Free).Where(reward => reward.Kind == Rewards.I.Coins).Sum(reward => reward.Quantity);
        }
        return coins;
    }
}
