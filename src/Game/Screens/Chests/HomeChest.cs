using Trillium.Engine;
using Trillium.Kit;
using Trillium.Tracking;

namespace Trillium.Screens;

/// <summary>One of the two chests that fill while levels are won. A full one opens by itself at home.</summary>
public abstract class HomeChest : Feature
{
    public abstract string Name { get; }
    /// <summary>The name of its drawings.</summary>
    public abstract string Kind { get; }
    public abstract string HowToFill { get; }
    /// <summary>Its name within those of events and popups.</summary>
    public string Key => Name.Replace(" ", "");

    /// <summary>What it fills with.</summary>
    public abstract LevelGain Gain { get; }
    /// <summary>More than <see cref="Target"/> where some count for the next one.</summary>
    public abstract int Progress { get; }
    public abstract int Target { get; }
    public bool IsFull => Progress >= Target;

    public override IEnumerable<LevelGain> Gains => [Gain];
    public override IEnumerable<HomeStep> Steps => [new(HomeMoment.FullChest, OpenIfFull)];

    /// <summary>Its content was paid.</summary>
    public void OnClaimed()
    {
        Empty();
        TrackingManager.I.TrackEvent($"Claim{Key}");
    }

    public abstract IconPuppet BuildIcon();

    /// <summary>Opens it when it is full, else tells how it is filled.</summary>
    public PopUp Open() => StateManager.I.Open(!IsFull ? new StateChest(this) : FindTreasure() ?? new StateOpenChest(this));

    protected abstract void Empty();

    PopUp? FindTreasure() => ChestClaim.WasSeen ? null : Game.Current.Find<IChestTreasure>()?.Open(this);

    IEnumerator<Wait>? OpenIfFull() => IsFull ? HomeStep.UntilClosed(Open()) : null;
}
