using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A feature's button at a side of the home screen.</summary>
/// <param name="icon">Builds its picture: an <see cref="Icon"/>, or one that moves.</param>
public sealed class HomeDoor(Func<Box> icon, string name, Action open)
{
    public Func<Box> Icon => icon;
    public string Name => name;
    public Action Open => open;

    public bool IsRight { get; init; }
    /// <summary>Whether it stands there at all.</summary>
    public Func<bool> IsShown { get; init; } = () => true;
    /// <summary>Whether it is still out of reach; a tap then tells why.</summary>
    public Func<bool> IsLocked { get; init; } = () => false;
    /// <summary>What stands below the picture, looked at every second: the name, unless something is to be told.</summary>
    public Func<string> Text { get; init; } = () => name;
    /// <summary>How many things wait behind it.</summary>
    public Func<int> News { get; init; } = () => 0;
}
