using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A tab of a <see cref="TabBar"/>. Its picture rises and grows when it is selected.</summary>
public sealed class Tab : Control
{
    const float SelectTime = 0.4f;
    const float RestingY = 82, SelectedY = 30;
    const float SelectedScale = 1.5f;

    readonly Image icon;
    readonly Label restingLabel, selectedLabel;
    readonly Dot dot;
    readonly Badge badge;

    public Tab(string text, string picture) : base(text)
    {
        Children =
        [
            icon = new(picture) { Y = RestingY, Size = new(112, 112) },
            restingLabel = new(text, Look.Text with { Size = 30 }) { Y = 164 },
            selectedLabel = new(text, Look.Title(Look.Leaf, 46)) { Y = 151, Size = new(178, 60), ShrinksToFit = true, Zoom = 0 },
            dot = new() { Position = new(52, 40), Active = false },
            badge = new() { Position = new(56, 40) },
        ];
    }

    /// <summary>Whether a red dot marks the tab, because there is something new or something to claim.</summary>
    public bool HasDot { get => dot.Active; set => dot.Active = value; }

    /// <summary>Number on the badge; 0 for none.</summary>
    public int BadgeCount { set => badge.Count = value; }

    internal void SetSelected(bool isSelected, bool isAnimated)
    {
        foreach (var visual in new Visual[] { icon, restingLabel, selectedLabel }) visual.KillTweens();
        var seconds = isAnimated ? SelectTime : 0;
        icon.MoveYTo(isSelected ? SelectedY : RestingY, seconds).With(isSelected ? Ease.OutBack : Ease.OutQuad);
        icon.ScaleTo(isSelected ? SelectedScale : 1, seconds).With(isSelected ? Ease.OutBackBy(3) : Ease.OutQuad);
        restingLabel.FadeTo(isSelected ? 0 : 1, seconds / 2);
        selectedLabel.ScaleTo(isSelected ? 1 : 0, isSelected ? seconds : seconds / 4).With(isSelected ? Ease.OutBack : Ease.Linear);
    }
}
