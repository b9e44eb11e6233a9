using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>One of the two chests that fill while levels are won. A full one can be opened for a reward.</summary>
public abstract class HomeChest
{
    public static readonly HomeChest Level = new LevelChest();
    public static readonly HomeChest Star = new StarChest();

    /// <summary>In the order in which full ones are opened.</summary>
    public static readonly HomeChest[] All = [Level, Star];

    public abstract string Name { get; }
    /// <summary>The name of its drawings.</summary>
    public abstract string Kind { get; }
    /// <summary>The picture of what it fills with.</summary>
    public abstract string Filling { get; }
    public abstract string HowToFill { get; }
    /// <summary>Its name within those of events and popups.</summary>
    public string Key => Name.Replace(" ", "");

    public abstract int Progress { get; }
    public abstract int Target { get; }
    /// <summary>What came in since the home screen last showed it.</summary>
    public abstract int Gain { get; }
    public bool IsFull => Progress >= Target;

    /// <summary>Its content was paid.</summary>
    public abstract void Empty();

    public abstract IconPuppet BuildIcon();
}
