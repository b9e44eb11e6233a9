using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A rounded 3D button with a text, an icon, or both.</summary>
public class PushButton : Control
{
    const float PressDepth = 22;

    readonly Skin side, face;
    readonly Label label;
    readonly Icon icon;
    readonly Box iconBox;

    public PushButton(string text, ColorFamily family) : base(text)
    {
        Size = new(480, 176);
        icon = new("icons/check");
        label = new("") { AutoSize = true };
        Children =
        [
            new SoftShadow(),
            side = new($"kit/button-{family.Name}#depth"),
            face = new($"kit/button-{family.Name}#face")
            {
                Children =
                [
                    new PicturePart(44, 8, 392, 134)
                    {
                        Children =
                        [
                            new Row
                            {
                                Anchor = Anchor.Center, Gap = 14, ShrinksToFit = true,
                                Children = [iconBox = new() { Size = new(92, 92), Children = [icon] }, label],
                            },
                        ],
                    },
                ],
            },
            PressEffect = new PressEffect(face, PressDepth),
        ];
        (Text, Colors) = (text, family);
    }

    public PressEffect PressEffect { get; }

    /// <summary>Vertical offset of the face, which sinks when the button is pressed.</summary>
    public float FaceY => face.Y;

    /// <summary>A drawing on the face, behind the text, such as snow. Moves with the face.</summary>
    public Box? Decoration
    {
        init
        {
            if (value is not null) face.Insert(0, value);
        }
    }

    /// <summary>The button shows the text in capitals.</summary>
    public string Text
    {
        get;
        set
        {
            field = value;
            label.Text = value.ToUpperInvariant();
            label.Active = value.Length > 0;
        }
    }

    /// <summary>With <see cref="Look.Disabled"/> the button looks disabled, but a click still works.</summary>
    public ColorFamily Colors
    {
        get;
        set
        {
            field = value;
            UpdateLook();
        }
    }

    /// <summary>Name of the picture before the text; empty for none.</summary>
    public string Icon
    {
        get;
        set
        {
            field = value;
            UpdateLook();
        }
    } = "";

    /// <summary>Font size at the default button height of 176 units. The text scales with the button.</summary>
    public float FontSize
    {
        get;
        init
        {
            field = value;
            UpdateLook();
        }
    } = 76;

    public override bool Interactable
    {
        get => base.Interactable;
        set
        {
            base.Interactable = value;
            UpdateLook();
        }
    }

    void UpdateLook()
    {
        var colors = Interactable ? Colors : Look.Disabled;
        side.Picture = Picture.Find($"kit/button-{colors.Name}#depth");
        face.Picture = Picture.Find($"kit/button-{colors.Name}#face");
        label.Style = Look.Title(colors, FontSize);
        iconBox.Active = Icon.Length > 0;
        if (Icon.Length > 0) icon.Picture = Interactable ? Picture.Find(Icon) : Picture.Find(Icon).Grey;
    }
}
