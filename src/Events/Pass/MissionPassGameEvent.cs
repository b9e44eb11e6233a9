using System.Text.RegularExpressions;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Won levels move the player along a road with checkpoints. These have gifts for everyone, and others for owners of the pass.</summary>
public sealed class MissionPassGameEvent()
    : SeasonalEvent<MissionPassEventConfig, MissionPassUserProgress>(new("missionpass", "Mission Pass"), EventsJson.Default)
{
    /// <summary>Number of steps along the road for each won level.</summary>
    public const int StepsPerWin = 2;

    static readonly Stored<bool> wasAnnounced = new("NotiMP", false, StorageScope.Device);

    /// <summary>Whether the pass applies to the next season, because its purchase was completed between two seasons.</summary>
    readonly Stored<bool> isPassForNextSeason = new("missionpass.isForNext", false, StorageScope.Account);
    /// <summary>Steps that the player has won lately, to be shown on the home screen.</summary>
    readonly LevelGain stepGain = new("pass/steps") { IsShownAfterWin = false };

    public override int LevelRequired => Config?.LevelRequired ?? 1;

    public override string Title => State.Plan.Data.RewardPassName;

    public override IEnumerable<LevelGain> LevelGains => [stepGain];
    public override Announcement Announcement => new(wasAnnounced, () => IsOnline && IsFirstOpeningDue);

    /// <summary>Opens the road automatically once a season, even without a network, because the gifts of a season in which it was never open are not
    /// paid.</summary>
    public override IEnumerable<HomeStep> HomeSteps =>
    [
        new(HomeStepKind.MissionPass,
            () => IsFirstOpeningDue ? HomeStep.WaitUntilClosed(StateManager.I.Open(new MissionPassPopup(this))) : null),
    ];

    public PassState State => new(Config?.Plan ?? PassPlan.Empty, Progress);

    /// <summary>Folder with the season's pictures of the road, and the skin of the home button's ticket.</summary>
    public (string Folder, string Skin) SeasonTheme => (Config ?? new()).GetLook(TurnNumber);

    /// <summary>Stays true after a season until the player has claimed its rewards.</summary>
    public override bool IsEnableInHomeUI => (base.IsEnableInHomeUI && !IsLocked) || PendingPackCount > 0;

    protected override bool IsTakingPart =>
        Progress is { Steps: > 0 } or { WaitingSteps: > 0 } or { OpenCount: > 0 } or { HasPass: true } or { Claimed.Length: > 0 };

    protected override bool IsProgressKept => true;

    protected override int BadgeCount => State.ClaimableGifts.Count() + (State is { IsBankFull: true, Position.IsComplete: true } ? 1 : 0) + PendingPackCount;

    /// <summary>Whether the road has not been open this season, on any device, although there is something to claim.</summary>
    bool IsFirstOpeningDue => Config is not null && IsEnableInHomeUI && !IsLocked && Progress.OpenCount == 0 && BadgeCount > 0;

    /// <summary>Number of unclaimed reward packs of past seasons.</summary>
    int PendingPackCount => PendingRewards.Packs.Count(pack => pack.Reason == Info.Name);

    public override void OnLevelEnd(LevelResult result)
    {
        if (!result.IsWon || Config is null || result.Level < LevelRequired) return;
        var previous = State;
        Progress = previous.Advance(StepsPerWin, result.Stars);
        stepGain.Add(Progress.Steps - previous.Progress.Steps + Progress.BonusBankLevel - previous.Progress.BonusBankLevel);
        // The start of the road is the first checkpoint: report it when the player wins the first steps.
        TrackCheckPoints(previous.Progress is { Steps: 0, WaitingSteps: 0 } ? 0 : previous.Position.Index);
        if (State.Position.IsComplete && !previous.Position.IsComplete) IGameEventManager.I.TrackEvent("Finish_Mission_Pass");
    }

    /// <summary>Activates the pass for the current season, or for the next one if none is running.</summary>
    public void ActivatePass()
    {
        if (Config is null) isPassForNextSeason.Value = true;
        else Progress = Progress with { HasPass = true };
    }

    /// <summary>Grants a gift and returns its rewards. Returns an empty array if it cannot be claimed.</summary>
    public Reward[] Claim(PassGift gift)
    {
        if (State.GetState(gift) != RewardState.ReadyToClaim) return [];
        Progress = Progress with { Claimed = [.. Progress.Claimed, gift] };
        return Grant(State.Plan.GetRewards(gift));
    }

    /// <summary>Grants the rewards of the bonus bank and empties it. Returns an empty array if the bank is not full.</summary>
    public Reward[] ClaimBank()
    {
        if (!State.IsBankFull) return [];
        Progress = Progress with { BankPaid = Progress.BankSteps };
        return Grant(State.Plan.Bank.Content);
    }

    /// <summary>Called when the player has used a shortcut to the road from outside the game.</summary>
    public void OpenFromLink()
    {
        if (Config is null) return;
        if (IsLocked)
        {
            Toast.Show(Regex.Replace(Config.Plan.Data.TextNotEnoughLevel, @"\bx\b", $"{LevelRequired}"));
            IGameEventManager.I.TrackEvent("Open_DeepLink_MP");
        }
        else Open();
    }

    /// <summary>Records that the player has opened the road and seen all their steps. Returns the number of steps seen before.</summary>
    public int RecordOpening()
    {
        var previouslySeen = Progress.SeenSteps;
        Progress = Progress with { SeenSteps = Progress.Steps, OpenCount = Progress.OpenCount + 1 };
        return previouslySeen;
    }

    protected override object IconKey => SeasonTheme.Skin;

    protected override Box BuildIcon()
    {
        var icon = HomeIcons.MissionPass();
        icon.SetSkin(SeasonTheme.Skin);
        return IconAnimator.AddTo(icon);
    }

    /// <summary>Opens the unclaimed rewards of past seasons, or the road if there are none.</summary>
    protected override void Show()
    {
        if (PendingPackCount > 0) Game.Current.Scope.Run(PendingRewards.Open()!);
        else StateManager.I.Open(new MissionPassPopup(this));
    }

    protected override void OnSeasonBegin()
    {
        stepGain.MarkShown();
        if (!isPassForNextSeason.Value) return;
        ActivatePass();
        isPassForNextSeason.Delete();
    }

    protected override RewardPack? GetPendingRewards(
        MissionPassEventConfig config, int turnNumber, MissionPassUserProgress progress, bool hasLeft) =>
        hasLeft && progress.OpenCount > 0
            ? new(Info.Name, [.. new PassState(config.Plan, progress).UnclaimedRewards.Select(RewardData.From)]) { Skin = "Purple_Gift" }
            : null;

    /// <summary>Applies additional checkpoints at the end of the road.</summary>
    protected override (MissionPassUserProgress Progress, MissionPassEventConfig Config)? ApplyChanges(
        MissionPassUserProgress progress, MissionPassEventConfig oldConfig, MissionPassEventConfig newConfig) =>
        newConfig.Plan.Extends(oldConfig.Plan) ? (progress, oldConfig with { Checkpoints = newConfig.Checkpoints }) : null;

    private protected override Season<MissionPassEventConfig, MissionPassUserProgress>? ImportLegacySeason() =>
        LegacyData.Value is { } found ? found with { Progress = found.Progress! with { HasPass = LegacyData.HasPass } } : LegacyPassFile.Import();

    protected override MissionPassUserProgress WithRewardsClaimed(MissionPassEventConfig config, MissionPassUserProgress progress)
    {
        var state = new PassState(config.Plan, progress);
        return progress with
        {
            Claimed = [.. progress.Claimed, .. state.ClaimableGifts],
            BankPaid = state.IsBankFull ? progress.BankSteps : progress.BankPaid,
        };
    }

    Reward[] Grant(Reward[] rewards)
    {
        foreach (var reward in rewards) reward.Grant(Info.Name);
        return rewards;
    }

    /// <summary>Sends a tracking event for each reached checkpoint, beginning with this index.</summary>
    void TrackCheckPoints(int firstIndex)
    {
        for (var i = firstIndex; i < State.Position.Index; i++) IGameEventManager.I.TrackEvent("Claim_Mission_Pass", ("index", $"{i}"));
    }
}
