using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A short message that rises and fades by itself, such as "Copied!".</summary>
public sealed class Toast : Box
{
    const float RiseDistance = 150, FadeInTime = 0.2f, MinStayTime = 1.1f, FadeOutTime = 0.5f;

    /// <summary>Reading speed that suits slow readers, too.</summary>
    const float CharactersPerSecond = 15;

    readonly float stayTime;

    Toast(string text, float stayTime) : base("hint")
    {
        this.stayTime = stayTime;
        var label = new Label(text, Look.LightText with { Size = 42 }) { Anchor = Anchor.Center, Wraps = true, Width = 800 };
        Children = [new Skin("kit/hint"), label];
        Size = label.Layout.Size + new Vector2(110, 56);
    }

    /// <summary>Shows a message above screens and popups, <paramref name="y"/> units below the top of the canvas.</summary>
    /// <param name="stayTime">Seconds between fading in and fading out; null for as long as it takes to read the message.</param>
    public static void Show(string text, float y = 900, float? stayTime = null)
    {
        foreach (var previous in Overlay.I.FindAll<Toast>()) previous.Destroy();
        Overlay.I.Add(new Toast(text, stayTime ?? MathF.Max(MinStayTime, text.Length / CharactersPerSecond)) { Y = y });
    }

    protected override void OnCreate()
    {
        Alpha = 0;
        this.FadeTo(1, FadeInTime);
        this.Appear();
        this.MoveBy(new(0, -RiseDistance), FadeInTime + stayTime + FadeOutTime).With(Ease.Linear);
        this.FadeTo(0, FadeOutTime).After(FadeInTime + stayTime).Then(() => Destroy());
    }
}
