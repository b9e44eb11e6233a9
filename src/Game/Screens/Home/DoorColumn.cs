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
            if (feature.Door is { } door && door.IsRight == isRight)
                doors.Add((feature, door, Add(new SideButton(door.Icon(), door.Name) { OnClick = door.Open })));
    }

    public SideButton? ButtonOf(Feature feature) => doors.Find(each => each.Feature == feature).Button;

    public void Refresh()
    {
        foreach (var (_, door, button) in doors)
        {
            button.Active = door.IsShown();
            if (!button.Active) continue;
            button.IsLocked = door.IsLocked();
            button.Text = door.Text();
            button.News = door.News();
        }
    }

    /// <summary>For the countdowns among them.</summary>
    protected override void OnCreate() => Scope.Every(1, Refresh);
}
