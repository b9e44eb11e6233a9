using Trillium.App;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>The buttons at one side of the home screen. Those whose time has not come leave no gap; those that find no more room below each other
/// begin a second column, further in.</summary>
public sealed class DoorColumn : LayoutBox
{
    /// <summary>The second column is shorter, for the large button stands below it.</summary>
    const int InAColumn = 5;
    const float Step = 208, BetweenColumns = 172;

    readonly List<(Feature Feature, HomeDoor Door, SideButton Button)> doors = [];
    readonly int inwards;

    public DoorColumn(bool isRight)
    {
        inwards = isRight ? -1 : 1;
        Anchor = new(new(0.5f, 0), new(0.5f, 1));
        Pivot = new(0.5f, 0);
        var season = SpecialThemeManager.I.CurrentTheme;
        foreach (var feature in Features.I.All)
        {
            if (Guard.Try(feature, () => feature.Door) is not { } door || door.IsRight != isRight) continue;
            if (Guard.Try(feature, () => new SideButton(door.Icon(), door.Name) { OnClick = door.Open }) is not { } button) continue;
            doors.Add((feature, door, Add(button)));
            if (feature is not WeeklyChallengeGameEvent || season is null) continue;
            button.Decorate(season.HomeWCDeco);
            // What rises above it must not hide the words of the one above.
            button.SendToBack();
        }
    }

    public SideButton? ButtonOf(Feature feature) => doors.Find(each => each.Feature == feature).Button;

    public void Refresh()
    {
        foreach (var (feature, door, button) in doors) button.Active = Guard.Try(feature, () => Refresh(door, button));
    }

    public override void Arrange()
    {
        var place = 0;
        // As if the column were full: so the buttons of both sides stand in line.
        var step = Math.Min(Step, Area.Height / InAColumn);
        foreach (var (_, _, button) in doors)
        {
            if (!button.Active) continue;
            var (column, line) = Math.DivRem(place++, InAColumn);
            button.Position = new(inwards * column * BetweenColumns, button.Height / 2 + line * step);
        }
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
