using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A rounded 3D button with a text, an icon, or both. Its content scales with it, and a long text shrinks to fit.</summary>
public class PushButton : Control
{
    const float Depth = 22;

    readonly Skin depth, face;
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
            depth = new($"kit/button-{family.Name}#depth"),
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
            PressEffect = new PressEffect(face, Depth),
        ];
        (Text, Colors) = (text, family);
    }

    public PressEffect PressEffect { get; }

    /// <summary>Vertical offset of the face, which sinks when the button is pressed.</summary>
    public float FaceY => face.Y;

    /// <summary>Drawn on the face, behind the text. Sinks with the face. For example snow.</summary>
    public Box? Decoration
    {
        init
        {
            if (value is not null) face.Insert(0, value);
        }
    }

    /// <summary>Shown in capitals.</summary>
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

    /// <summary>The colour tells the button's purpose. <see cref="Look.Disabled"/> makes it look disabled although it can be pressed.</summary>
    public ColorFamily Colors
    {
        get;
        set
        {
            field = value;
            UpdateLook();
        }
    }

    /// <summary>Picture before the text; empty for none.</summary>
    public string Icon
    {
        get;
        set
        {
            field = value;
            UpdateLook();
        }
    } = "";

    /// <summary>For a button 176 units high; scales with the button.</summary>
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
        depth.Picture = Picture.Find($"kit/button-{colors.Name}#depth");
        face.Picture = Picture.Find($"kit/button-{colors.Name}#face");
        label.Style = Look.Title(colors, FontSize);
        iconBox.Active = Icon.Length > 0;
        if (Icon.Length > 0) icon.Picture = Interactable ? Picture.Find(Icon) : Picture.Find(Icon).Grey;
    }
}
