using Trillium.App;
using Trillium.Board;

namespace Trillium.Screens;

/// <summary>Something the player gets, by the short code that chests, events and offers name it with.</summary>
public readonly record struct Reward(string Code, int Quantity)
{
    public const string Coins = "C";
    public const string UnlimitedExtraTime = "ETime";
    public const string UnlimitedThunder = "TTime";

    public BoosterType? Booster => BoosterTypeExtensions.TryToConvertBoosterType(Code);

    /// <summary>Gives it to the player, and shows nothing. Codes that nobody knows give nothing.</summary>
    public void Grant()
    {
        if (Booster is { } booster) booster.Increase(Quantity);
        else if (Code == Coins) GameData.IncreaseGem(Quantity);
        else if (Code == UnlimitedExtraTime) BoosterType.ExtraTime.IncreaseUnlimitedTime(TimeSpan.FromMinutes(Quantity));
        else if (Code == UnlimitedThunder) BoosterType.Thunder.IncreaseUnlimitedTime(TimeSpan.FromMinutes(Quantity));
    }
}
