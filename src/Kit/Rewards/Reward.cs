namespace Trillium.Kit;

/// <summary>A kind of reward and its quantity.</summary>
public readonly record struct Reward(RewardKind Kind, int Quantity)
{
    /// <summary>The quantity as text, such as "+80".</summary>
    public string Amount => Kind.FormatAmount(Quantity);

    public static Reward Coins(int quantity) => new(Rewards.I.Coins, quantity);

    /// <summary>Gives the reward to the player without an animation. To animate it, call <see cref="Rewards.Show"/> as well.</summary>
    public void Grant(string reason) => Kind.Grant(Quantity, reason);
}
