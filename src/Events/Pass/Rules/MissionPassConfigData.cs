namespace Trillium.Events;

/// <summary>What the settings say about the pass beside its road: its names, its words and its bank. Whatever they leave out is as usual. In the
/// words {0} stands for the name of the pass and {1} for that of the bank, X1 for the check points after the start, X2 for the coins that the bank
/// pays and X3 for the steps that fill it.</summary>
public sealed class MissionPassConfigData
{
    public string RewardPassName { get => field ?? "Mission Pass"; init; }
    public string BonusBankName { get => field ?? "Bonus Bank"; init; }

    /// <summary>For whoever asks for the road too early; x stands for the level that opens it.</summary>
    public string TextNotEnoughLevel { get => field ?? "Reach level x to open"; init; }

    public string TextAlreadyClaimReward { get => field ?? "You already claimed this reward!"; init; }
    public string TextActivePass { get => field ?? "Activate {0} to claim this reward!"; init; }
    public string TextPassLevel { get => field ?? "Pass levels to unlock this reward!"; init; }

    public string TextActiveToGetBonusBank { get => field ?? "Activate the {0} to unlock the bank at the end of the road!"; init; }
    public string TextBonusBankBenefit { get => field ?? "Reach the end of the road, and every X3 steps more bring X2 coins!"; init; }
    public string TextBonusBankMission { get => field ?? "X2 coins for every X3 steps"; init; }

    /// <summary>The codes of the rewards that the pass's shop shows first, in their order.</summary>
    public string?[] ItemIndexesInShop { get => field ?? []; init; }

    /// <summary>How many steps fill the bank.</summary>
    public int BonusBankValueNeededPerClaim { get => field > 0 ? field : BonusBank.Size; init; }

    /// <summary>What the full bank pays, each as "C,200".</summary>
    public string?[] BonusBankRewards { get => field ?? [$"C,{BonusBank.Coins}"]; init; }
}
