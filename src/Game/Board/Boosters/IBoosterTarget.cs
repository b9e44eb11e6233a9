using Trillium.Engine;

namespace Trillium.Board;

/// <summary>What the boosters at the player's hand act on: a level of any kind.</summary>
public interface IBoosterField
{
    /// <summary>What is begun in it ends with it.</summary>
    Node Level { get; }

    /// <summary>How the level ends is still up to the player.</summary>
    bool IsOpen { get; }

    /// <summary>Something else is moving tiles or pieces.</summary>
    bool IsBusy { get; }

    /// <summary>Has this called whenever another booster than before may be of use.</summary>
    void OnChange(Action changed);

    /// <summary>Whether the booster would do anything as things lie now.</summary>
    bool CanUsePU(BoosterType booster);

    /// <summary>Lets a booster act; false when it could do nothing.</summary>
    bool UsePowerUp(BoosterType booster);

    /// <summary>The way of the booster's icon to where it acts.</summary>
    /// <param name="act">Lets it act, at the right moment of the flight; false when it no longer can.</param>
    IEnumerator<Wait> Fly(BoosterType booster, FlyingBooster icon, Func<bool> act);
}
