using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>One place of a <see cref="TabBar"/>. Chosen, its picture rises and grows.</summary>
public sealed class Tab : Control
{
    const float Time = 0.4f;
    const float RestingY = 82, ChosenY = 30;
    const float ChosenScale = 1.5f;

    readonly Image icon;
    readonly Label name, title;
    readonly Dot dot;
    readonly Badge badge;

    public Tab(string text, string picture) : base(text)
    {
        Children =
        [
            icon = new(picture) { Y = RestingY, Size = new(112, 112) },
            name = new(text, Look.Text with { Size = 30 }) { Y = 164 },
            title = new(text, Look.Title(Look.Leaf, 46)) { Y = 151, Size = new(178, 60), Shrinks = true, Zoom = 0 },
            dot = new() { Position = new(52, 40), Active = false },
            badge = new() { Position = new(56, 40) },
        ];
    }

    /// <summary>Whether a red dot says that something waits there.</summary>
    public bool HasNews { get => dot.Active; set => dot.Active = value; }

    /// <summary>How many things wait there; 0 for none, or where one cannot count them.</summary>
    public int Waiting { set => badge.Count = value; }

    internal void Show(bool isChosen, bool isAnimated)
    {
        foreach (var part in new Visual[] { icon, name, title }) part.KillTweens();
        var time = isAnimated ? Time : 0;
        icon.MoveYTo(isChosen ? ChosenY : RestingY, time).With(isChosen ? Ease.OutBack : Ease.OutQuad);
        icon.ScaleTo(isChosen ? ChosenScale : 1, time).With(isChosen ? Ease.OutBackBy(3) : Ease.OutQuad);
        name.FadeTo(isChosen ? 0 : 1, time / 2);
        title.ScaleTo(isChosen ? 1 : 0, isChosen ? time : time / 4).With(isChosen ? Ease.OutBack : Ease.Linear);
    }
}
