using Trillium.App;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>The features' buttons at one side of the home screen.</summary>
public sealed class HomeButtonColumns : LayoutBox
{
    const int ButtonsPerColumn = 5;
    const float MaxRowHeight = 208, ColumnWidth = 172;

    readonly List<(Feature Feature, HomeButton Definition, SideButton Button)> buttons = [];
    readonly int columnDirection;

    public HomeButtonColumns(bool isRight)
    {
        columnDirection = isRight ? -1 : 1;
        Anchor = new(new(0.5f, 0), new(0.5f, 1));
        Pivot = new(0.5f, 0);
        var season = SpecialThemeManager.I.CurrentTheme;
        foreach (var feature in Features.I.All)
        {
            if (SafeCall.Try(feature, () => feature.Button) is not { } definition || definition.IsOnRightSide != isRight) continue;
            if (SafeCall.Try(feature, () => new SideButton(definition.Icon(), definition.Name) { OnClick = definition.Open }) is not { } button)
                continue;
            buttons.Add((feature, definition, Add(button)));
            Tooltip.ShowOnHover(button, () => definition.Title() is var title && title != button.Text ? title : "");
            if (feature is not WeeklyChallengeGameEvent || season is null) continue;
            button.Decorate(season.HomeWCDeco);
            // Behind the others, so that the decoration does not cover the text of the button above.
            button.SendToBack();
        }
    }

    public SideButton? FindButton(Feature feature) => buttons.Find(each => each.Feature == feature).Button;

    public void Refresh()
    {
        foreach (var (feature, definition, button) in buttons) button.Active = SafeCall.Try(feature, () => definition.Refresh(button));
    }

    public override void Arrange()
    {
        var index = 0;
        // Use the same row height for any number of buttons, so that the buttons at both sides are aligned.
        var rowHeight = Math.Min(MaxRowHeight, Area.Height / ButtonsPerColumn);
        foreach (var (_, _, button) in buttons)
        {
            if (!button.Active) continue;
            var (column, row) = Math.DivRem(index++, ButtonsPerColumn);
            button.Position = new(columnDirection * column * ColumnWidth, button.Height / 2 + row * rowHeight);
        }
    }

    /// <summary>Updates all buttons every second, because some show a countdown.</summary>
    protected override void OnCreate() => Scope.Every(1, Refresh);
}
