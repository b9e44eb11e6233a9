namespace Trillium.Kit;

/// <summary>A kind of reward and its quantity.</summary>
public readonly record struct Reward(RewardKind Kind, int Quantity)
{
    /// <summary>The quantity as text, such as "+80".</summary>
    public string Amount => Kind.FormatAmount(Quantity);

    public static Reward Coins(int quantity) => new(Rewards.I.Coins, quantity);

    /// <summary>Gives it to the player without an animation. Use <see cref="Rewards.Show"/> for that.</summary>
    public void Grant(string reason) => Kind.Grant(Quantity, reason);
}
