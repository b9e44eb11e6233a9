using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A pill with a visible depth and a word on it, an icon, or both.</summary>
public class PushButton : Control
{
    /// <summary>How much of the picture's height lies below its face.</summary>
    const float DepthShare = 22 / 176f;

    readonly Box face;
    readonly Label label;
    readonly Row content;

    public PushButton(string text, Family family) : base(text)
    {
        Size = new(480, 176);
        label = new(text, Look.Title(family, 68)) { Shrinks = true };
        content = new() { Gap = 16, Anchor = Anchor.Center, Children = [label] };
        face = new("face")
        {
            Anchor = Anchor.Fill,
            Children =
            [
                new Skin($"kit/button-{family.Name}#face"),
                new Box { Anchor = Anchor.Fill, Size = new(-100, 0), Y = -16, Children = [content] },
            ],
        };
        Children =
        [
            new SoftShadow { Spread = 18, Drop = 14 },
            new Skin($"kit/button-{family.Name}#depth"),
            face,
            Feel = new PressFeel(face, 0),
        ];
    }

    public PressFeel Feel { get; }

    public string Text { get => label.Text; set => label.Text = value; }

    /// <summary>A picture before the word.</summary>
    public string Icon
    {
        init => content.Insert(0, new Image(value) { Size = new(76, 76) });
    }

    public float LetterSize
    {
        init => label.Style = label.Style with { Size = value, StrokeWidth = value * 0.195f, ShadowDepth = value * 0.06f };
    }

    public override bool Interactable
    {
        get => base.Interactable;
        set
        {
            base.Interactable = value;
            Alpha = value ? 1 : 0.55f;
        }
    }
}
