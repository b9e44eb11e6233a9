using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A few words that rise and fade by themselves: "Copied!".</summary>
public sealed class Hint : Box
{
    const float Way = 150, InTime = 0.2f, StayTime = 1.1f, OutTime = 0.5f;

    Hint(string text) : base("hint")
    {
        var label = new Label(text, Look.LightText with { Size = 42 }) { Anchor = Anchor.Center, Wraps = true, Width = 800 };
        Children = [new Skin("kit/hint"), label];
        Size = label.Layout.Size + new Vector2(110, 56);
    }

    /// <summary>Shows it above all screens, at a height of the canvas; a new one takes the former's place.</summary>
    public static void Show(string text, float y = 900)
    {
        foreach (var former in Overlay.I.FindAll<Hint>()) former.Destroy();
        Overlay.I.Add(new Hint(text) { Y = y });
    }

    protected override void OnCreate()
    {
        Alpha = 0;
        this.FadeTo(1, InTime);
        this.Appear();
        this.MoveBy(new(0, -Way), InTime + StayTime + OutTime).With(Ease.Linear);
        this.FadeTo(0, OutTime).After(InTime + StayTime).Then(() => Destroy());
    }
}
