namespace Trillium.Kit;

/// <summary>Something that the player is given, and how much of it.</summary>
public readonly record struct Reward(RewardKind Kind, int Quantity)
{
    public string Amount => Kind.Amount(Quantity);

    public static Reward Coins(int quantity) => new(Rewards.I.Coins, quantity);

    /// <summary>Gives it to the player and shows nothing; <see cref="Rewards.Show"/> does.</summary>
    public void Grant(string reason) => Kind.Grant(Quantity, reason);
}
