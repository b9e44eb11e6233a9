using Trillium.Engine;
using Trillium.Kit;
using Trillium.Tracking;

namespace Trillium.Screens;

/// <summary>A chest on the home screen that fills as levels are won.</summary>
public abstract class HomeChest : Feature
{
    public abstract string Name { get; }
    public abstract string ChestKind { get; }
    public abstract string HowToFill { get; }
    /// <summary>The name without spaces, as used in the names of analytics events and popups.</summary>
    public string Key => Name.Replace(" ", "");

    /// <summary>Counts the flowers or stars that the player wins for the chest in levels.</summary>
    public abstract LevelGain Gain { get; }
    /// <summary>Number of flowers or stars in the chest. Can exceed <see cref="Target"/>: the rest counts for the next chest.</summary>
    public abstract int Progress { get; }
    public abstract int Target { get; }
    public bool IsFull => Progress >= Target;

    public override IEnumerable<LevelGain> LevelGains => [Gain];
    public override IEnumerable<HomeStep> HomeSteps => [new(HomeStepKind.FullChest, OpenIfFull)];

    /// <summary>A full chest does not interrupt a feast's games: players could forget the rest of them, and the last one of the day leads home
    /// anyway.</summary>
    public override string? ReasonToGoHome => IsFull && Gameplay.I.IsMainMode ? "A full chest awaits you at home!" : null;

    /// <summary>Called when the content has been paid. Subtracts <see cref="Target"/> from <see cref="Progress"/>.</summary>
    public void OnClaimed()
    {
        SubtractTarget();
        TrackingManager.I.TrackEvent($"Claim{Key}");
    }

    public abstract IconPuppet BuildIcon();

    /// <summary>Opens a full chest; otherwise shows how to fill it.</summary>
    public void Open()
    {
        if (IsFull) Rewards.Claim(() => OpenPopUp());
        else OpenPopUp();
    }

    protected abstract void SubtractTarget();

    /// <summary>Opens the popup for the chest's state. Call it within <see cref="Rewards.Claim"/> if the chest is full: special content is paid at
    /// once.</summary>
    PopUp OpenPopUp() => StateManager.I.Open(!IsFull ? new StateChest(this) : ClaimSpecialContent() ?? new StateOpenChest(this));

    PopUp? ClaimSpecialContent() => ChestClaim.HasUnclaimedContent ? null : Game.Current.Find<IChestTreasure>()?.Claim(this);

    IEnumerator<Wait>? OpenIfFull()
    {
        if (!IsFull) return null;
        PopUp? opened = null;
        // Another device may have emptied the chest meanwhile.
        var claimed = Rewards.Claim(() => opened = IsFull ? OpenPopUp() : null);
        return WaitUntilClosed();

        IEnumerator<Wait> WaitUntilClosed()
        {
            yield return claimed;
            if (opened is not null) yield return opened.Closed;
        }
    }
}
