using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>The buttons at one side of the home screen. Those whose time has not come leave no gap.</summary>
public sealed class DoorColumn : Row
{
    readonly List<(Feature Feature, HomeDoor Door, SideButton Button)> doors = [];

    public DoorColumn(bool isRight)
    {
        Upright = true;
        Gap = 34;
        Pivot = new(0.5f, 0);
        foreach (var feature in Features.I.All)
        {
            if (Guard.Try(feature, () => feature.Door) is not { } door || door.IsRight != isRight) continue;
            if (Guard.Try(feature, () => new SideButton(door.Icon(), door.Name) { OnClick = door.Open }) is { } button)
                doors.Add((feature, door, Add(button)));
        }
    }

    public SideButton? ButtonOf(Feature feature) => doors.Find(each => each.Feature == feature).Button;

    public void Refresh()
    {
        foreach (var (feature, door, button) in doors) button.Active = Guard.Try(feature, () => Refresh(door, button));
    }

    /// <summary>Answers whether it is to be seen.</summary>
    static bool Refresh(HomeDoor door, SideButton button)
    {
        if (!door.IsShown()) return false;
        button.IsLocked = door.IsLocked();
        button.Text = door.Text();
        button.News = door.News();
        return true;
    }

    /// <summary>For the countdowns among them.</summary>
    protected override void OnCreate() => Scope.Every(1, Refresh);
}
