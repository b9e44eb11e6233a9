namespace Trillium.Events;

/// <summary>Names, texts and bonus bank of the pass in the settings, with defaults for missing values. Placeholders in texts: {0} name of the pass,
/// {1} name of the bank, X1 number of checkpoints after the start, X2 coins that the bank pays, X3 steps that fill it.</summary>
public sealed class MissionPassConfigData
{
    public string RewardPassName { get => field ?? "Mission Pass"; init; }
    public string BonusBankName { get => field ?? "Bonus Bank"; init; }

    /// <summary>Shown if a shortcut leads to the road while it is locked; x is replaced by the required level.</summary>
    public string TextNotEnoughLevel { get => field ?? "Reach level x to open"; init; }

    public string TextAlreadyClaimReward { get => field ?? "You already claimed this reward!"; init; }
    public string TextActivePass { get => field ?? "Activate {0} to claim this reward!"; init; }
    public string TextPassLevel { get => field ?? "Pass levels to unlock this reward!"; init; }

    public string TextActiveToGetBonusBank { get => field ?? "Activate the {0} to unlock the bank at the end of the road!"; init; }
    public string TextBonusBankBenefit { get => field ?? "At the end of the road, X3 extra steps fill it with X2 coins!"; init; }
    public string TextBonusBankMission { get => field ?? "Claim X2 coins every X3 steps"; init; }

    /// <summary>Codes (not indexes) of the rewards that the offer of the pass shows first, in this order.</summary>
    public string?[] ItemIndexesInShop { get => field ?? []; init; }

    /// <summary>Number of steps that fill the bank.</summary>
    public int BonusBankValueNeededPerClaim { get => field > 0 ? field : BonusBank.DefaultSteps; init; }

    /// <summary>Rewards of the full bank, in the form "C,200".</summary>
    public string?[] BonusBankRewards { get => field ?? [$"C,{BonusBank.DefaultCoins}"]; init; }
}
