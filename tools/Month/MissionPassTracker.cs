using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Tools;

/// <summary>What a player knows of the month's road: the steps taken, and the coins that lie in gifts which are open and not claimed yet, on the
/// road or in the box that the last month has left. Every second month the player wants the pass.</summary>
sealed class RoadDiary(SimulatedPlayer player)
{
    const string Steps = "steps", Bank = "steps in the bank", Gifts = "coins in open gifts", Source = "Mission Pass";

    public static readonly Tally[] Tallies =
    [
        new(Steps, () => Pass.Progress.Steps),
        new(Bank, () => Pass.Progress.BonusBankLevel),
        new(Gifts, () => Pass.Standing.Owed.Where(reward => reward.Kind == Rewards.I.Coins).Sum(reward => reward.Quantity)
            + PendingRewards.Packs.Where(pack => pack.Reason == Source)
                .Sum(pack => pack.Rewards.Where(reward => reward.Type == "C").Sum(reward => reward.Amount))),
    ];

    DateTime? month;
    bool hasLooked, hasPass;

    static MissionPassGameEvent Pass => Features.I.Get<MissionPassGameEvent>();

    /// <summary>A new month may have begun. What was open stays the player's if they had looked at the road.</summary>
    public void TurnPage()
    {
        var (former, begin) = (month, player.BeginOf(Pass.Config, Pass.Season, month));
        if (former == begin) return;
        month = begin;
        if (begin < former)
        {
            foreach (var tally in Tallies) player.Ledger.Believe(tally.Name);
            (hasLooked, hasPass) = (Pass.Progress.OpenCount > 0, Pass.Progress.HasPass);
            return;
        }
        player.Note(Steps, -player.Ledger.Owed(Steps), "new month");
        player.Note(Bank, -player.Ledger.Owed(Bank), "new month");
        if (!hasLooked) player.Note(Gifts, -player.Ledger.Owed(Gifts), "new month");
        hasLooked = hasPass = false;
        player.Note(Gifts, CoinsUpTo(0, isVip: false), "new month");
    }

    /// <summary>After the game has died. A road on which the player has never been is found anew, for the game had not stored it.</summary>
    public void Recall()
    {
        if (!hasLooked && player.Ledger.Owed(Steps) == 0) month = null;
    }

    public void OnWin(int level)
    {
        if (Pass.Config is null || level < Pass.LevelRequired) return;
        // The player may not have been home since the first road began.
        if (month is null) TurnPage();
        var (former, length) = (player.Ledger.Owed(Steps), Pass.Standing.Plan.Length);
        var now = Math.Min(former + MissionPassGameEvent.StepsForWin, length);
        player.Note(Steps, now - former, "won");
        player.Note(Gifts, OpenAt(now) - OpenAt(former), "won");
        if (!hasPass || former < length) return;
        var isFull = player.Ledger.Owed(Bank) == BonusBank.Size;
        player.Fill(Bank, MissionPassGameEvent.StepsForWin, BonusBank.Size, "won");
        if (!isFull && player.Ledger.Owed(Bank) == BonusBank.Size) player.Note(Gifts, BonusBank.Coins, "won");
    }

    /// <summary>Claims one gift after the other that is in sight; then asks for the pass, plays or leaves.</summary>
    public void LookAround(GameState screen)
    {
        TurnPage();
        hasLooked = true;
        player.Hand.Wait(4);
        if (StateManager.I.ShowingPopups.LastOrDefault() != screen) return;
        var claim = screen.FindAll<PushButton>().FirstOrDefault(button =>
            button is { Text: "CLAIM", IsActive: true, Interactable: true } && player.Game.Pointers.At(button.CanvasArea.Center) == button);
        if (claim is not null && player.Random.Next(6) > 0) Claim(claim);
        else if (player.Random.Next(2) == 0) HomeAnswers.Leave(player, screen);
        else player.Tap(screen, hasPass ? "PLAY" : "GET THE PASS");
    }

    public void Decide(GameState screen)
    {
        if (month?.Month % 2 == 0 || screen.Find<BuyButton>() is not { Text: LocalStore.Gift } button)
        {
            HomeAnswers.Leave(player, screen);
            return;
        }
        hasPass = true;
        player.Note(Gifts, CoinsUpTo(player.Ledger.Owed(Steps), isVip: true), "pass");
        player.Tap(button);
    }

    /// <summary>The coins on a card or in a box are no longer owed.</summary>
    public void OnClaimed(Node gift)
    {
        foreach (var coins in gift.FindAll<RewardView>().Where(view => view.Reward.Kind == Rewards.I.Coins))
            player.Note(Gifts, -SimulatedPlayer.Read(coins.Text), "claimed");
    }

    void Claim(PushButton button)
    {
        if (button.Above<GiftCard>() is { } card)
        {
            foreach (var reward in card.FindAll<RewardView>()) player.Note(reward, 1, Source);
            OnClaimed(card);
        }
        else
        {
            player.Note(Stock.Coins.Name, BonusBank.Coins, Source);
            player.Note(Gifts, -BonusBank.Coins, "claimed");
            player.Note(Bank, -BonusBank.Size, "claimed");
        }
        player.Tap(button);
        player.Hand.Wait(2);
    }

    int OpenAt(int steps) => CoinsUpTo(steps, isVip: false) + (hasPass ? CoinsUpTo(steps, isVip: true) : 0);

    /// <summary>All that lies at the check points up to there.</summary>
    static int CoinsUpTo(int steps, bool isVip)
    {
        var coins = 0;
        foreach (var point in Pass.Standing.Plan.CheckPoints)
        {
            steps -= point.Target;
            if (steps < 0) break;
            coins += (isVip ? point.Vip : point.Free).Where(reward => reward.Kind == Rewards.I.Coins).Sum(reward => reward.Quantity);
        }
        return coins;
    }
}
