using System.Text.RegularExpressions;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Won levels lead along a month's road. Each check point has a gift for everyone and a better one for those who hold the pass.</summary>
public sealed class MissionPassGameEvent()
    : SeasonalEvent<MissionPassEventConfig, MissionPassUserProgress>(new("missionpass", "Mission Pass"), EventsJson.Default)
{
    /// <summary>How far a won level leads.</summary>
    public const int StepsForWin = 2;

    static readonly Stored<bool> wasAnnounced = new("NotiMP", false, Fate.Device);

    /// <summary>A pass whose payment is confirmed just after a season has ended holds for the next one.</summary>
    readonly Stored<bool> isForNext = new("missionpass.isForNext", false, Fate.Account);
    readonly LevelGain gain = new("pass/steps") { IsTold = false };

    public override int LevelRequired => Config?.LevelRequired ?? 1;

    public override IEnumerable<LevelGain> Gains => [gain];
    public override News News => new(wasAnnounced, () => IsOpen);

    /// <summary>It opens by itself once, when the player's level has opened it.</summary>
    public override IEnumerable<HomeStep> Steps =>
        [new(HomeMoment.MissionPass, () => IsOpen && Waiting > 0 ? HomeStep.UntilClosed(StateManager.I.Open(new MissionPassPopup(this))) : null)];

    public PassStanding Standing => new(Config?.Plan ?? PassPlan.Nothing, Progress);

    public (string Art, string Ticket) SeasonLook => (Config ?? new()).LookOf(Season);

    /// <summary>Only once the player's level has opened it; also after a season, until what it owed was taken.</summary>
    public override bool IsEnableInHomeUI => (base.IsEnableInHomeUI && !IsLocked) || OwedPacks > 0;

    /// <summary>Whoever has not been on the road yet follows whatever is configured.</summary>
    protected override bool IsTakingPart =>
        Progress is { Steps: > 0 } or { WaitingSteps: > 0 } or { OpenCount: > 0 } or { HasPass: true } or { Claimed.Length: > 0 };

    protected override int Waiting => Standing.ReadyGifts.Count() + (Standing.IsBankFull ? 1 : 0) + OwedPacks;

    /// <summary>Whether there is a road that the player can walk.</summary>
    bool IsOpen => Config is not null && IsWithinReach;

    /// <summary>What past seasons owe, still in its boxes.</summary>
    int OwedPacks => PendingRewards.Packs.Count(pack => pack.Reason == Info.Name);

    public override void OnLevelEnd(LevelResult result)
    {
        if (!result.IsWon || Config is null || result.Level < LevelRequired) return;
        var former = Standing;
        Progress = former.Walk(StepsForWin, result.Stars);
        gain.Add(Progress.Steps - former.Progress.Steps + Progress.BonusBankLevel - former.Progress.BonusBankLevel);
        // The start is reached by everybody: it is noted with the first steps.
        Report(former.Progress.Steps == 0 ? 0 : former.Position.Index);
        if (Standing.Position.IsComplete && !former.Position.IsComplete) IGameEventManager.I.TrackEvent("Finish_Mission_Pass");
    }

    /// <summary>The pass is the player's until the season ends, and with it what they have reached already.</summary>
    public void ActivatePass()
    {
        if (Config is null) isForNext.Value = true;
        else Progress = Progress with { HasPass = true };
    }

    /// <summary>Gives what a gift holds and answers it; nothing when it cannot be claimed, or was.</summary>
    public Reward[] Claim(PassGift gift)
    {
        if (Standing.StateOf(gift) != RewardState.ReadyToClaim) return [];
        Progress = Progress with { Claimed = [.. Progress.Claimed, gift] };
        return Give(Standing.Plan.ContentOf(gift));
    }

    /// <summary>Gives what the full bank pays, and empties it.</summary>
    public Reward[] ClaimBank()
    {
        if (!Standing.IsBankFull) return [];
        Progress = Progress with { BankPaid = Progress.BankSteps };
        return Give(Standing.Plan.Bank.Content);
    }

    /// <summary>The player comes from outside to see the road.</summary>
    public void Visit()
    {
        if (Config is null) return;
        if (IsLocked)
        {
            Hint.Show(Regex.Replace(Config.Plan.Data.TextNotEnoughLevel, @"\bx\b", $"{LevelRequired}"));
            IGameEventManager.I.TrackEvent("Open_DeepLink_MP");
        }
        else Open();
    }

    /// <summary>The player looks at the road; answers how far they had come when they last did.</summary>
    public int Look()
    {
        var seen = Progress.SeenSteps;
        Progress = Progress with { SeenSteps = Progress.Steps, OpenCount = Progress.OpenCount + 1 };
        return seen;
    }

    protected override Box BuildIcon()
    {
        var icon = HomeIcons.MissionPass();
        icon.Wear(SeasonLook.Ticket);
        return IconLife.Wake(icon);
    }

    /// <summary>What a past season owes comes first; the next tap leads to the road.</summary>
    protected override void Show()
    {
        if (OwedPacks > 0) Game.Current.Scope.Run(PendingRewards.Open()!);
        else StateManager.I.Open(new MissionPassPopup(this));
    }

    protected override void OnSeasonBegin()
    {
        gain.OnShown();
        if (!isForNext.Value) return;
        ActivatePass();
        isForNext.Delete();
    }

    /// <summary>Whoever has looked at the road gets all that was reached there.</summary>
    protected override RewardPack? Owes(MissionPassEventConfig config, MissionPassUserProgress progress, bool isLeft) =>
        isLeft && progress.OpenCount > 0
            ? new(Info.Name, [.. new PassStanding(config.Plan, progress).Owed.Select(RewardData.Of)]) { Skin = "Purple_Gift" }
            : null;

    protected override MissionPassUserProgress? Adapt(
        MissionPassUserProgress progress, MissionPassEventConfig running, MissionPassEventConfig newer) =>
        newer.Plan.GoesOnAfter(running.Plan) ? progress : null;

    protected override MissionPassUserProgress FromEarlier(MissionPassEventConfig config, MissionPassUserProgress progress) =>
        progress with { HasPass = Earlier.HasPass };

    private protected override Season<MissionPassEventConfig, MissionPassUserProgress>? FindEarlier() =>
        base.FindEarlier() ?? EarlierPassFile.TakeOver();

    protected override MissionPassUserProgress AfterTaking(MissionPassEventConfig config, MissionPassUserProgress progress) => progress with
    {
        Claimed = [.. progress.Claimed, .. new PassStanding(config.Plan, progress).ReadyGifts],
        BankPaid = progress.BankSteps,
    };

    Reward[] Give(Reward[] rewards)
    {
        foreach (var reward in rewards) reward.Grant(Info.Name);
        return rewards;
    }

    /// <summary>Notes the check points that are reached now, from this one on.</summary>
    void Report(int from)
    {
        for (var i = from; i < Standing.Position.Index; i++) IGameEventManager.I.TrackEvent("Claim_Mission_Pass", ("index", $"{i}"));
    }
}
