using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A feature's button at a side of the home screen.</summary>
/// <param name="icon">Creates the picture of the button: an <see cref="Icon"/> or an animated one.</param>
public sealed class HomeButton(Func<Box> icon, string name, Action open)
{
    object? shownIconKey;

    public Func<Box> Icon => icon;
    /// <summary>What the picture depends on, such as the current feast. When it changes, the button gets a new picture.</summary>
    public Func<object?> IconKey { get; init; } = () => null;
    public string Name => name;
    public Action Open => open;

    public bool IsOnRightSide { get; init; }
    public Func<bool> IsShown { get; init; } = () => true;
    /// <summary>Whether the feature is still locked. A click still calls <see cref="Open"/>, which must explain why.</summary>
    public Func<bool> IsLocked { get; init; } = () => false;
    /// <summary>Whether the feature is not available now, for example without a network. The picture of a locked feature is always grey.</summary>
    public Func<bool> IsGrey { get; init; } = () => false;
    /// <summary>Title of the screen that the button opens; the name by default. Shown while the mouse rests on the button, unless it is already the
    /// text.</summary>
    public Func<string> Title { get; init; } = () => name;
    /// <summary>Text below the picture, updated every second; the name by default.</summary>
    public Func<string> Text { get; init; } = () => name;
    /// <summary>Number on the badge; 0 for none.</summary>
    public Func<int> BadgeCount { get; init; } = () => 0;

    /// <summary>Updates the button on the home screen. Returns false if it must be hidden.</summary>
    public bool Refresh(SideButton button)
    {
        if (!IsShown()) return false;
        if (IconKey() is var iconKey && !Equals(iconKey, shownIconKey))
        {
            shownIconKey = iconKey;
            button.SetIcon(icon());
        }
        button.IsLocked = IsLocked();
        button.IsGrey = button.IsLocked || IsGrey();
        button.Text = Text();
        button.BadgeCount = BadgeCount();
        return true;
    }
}
