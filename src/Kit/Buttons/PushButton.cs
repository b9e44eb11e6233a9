using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A pill with a visible depth and a word on it, an icon, or both. All of it grows with its size; a word that is too long shrinks.</summary>
public class PushButton : Control
{
    const float Depth = 22;

    readonly Skin depth, face;
    readonly Label label;
    readonly Icon icon;
    readonly Box iconPlace;

    public PushButton(string text, Family family) : base(text)
    {
        Size = new(480, 176);
        icon = new("icons/check");
        label = new("") { Hugs = true };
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
                                Anchor = Anchor.Center, Gap = 14, Shrinks = true,
                                Children = [iconPlace = new() { Size = new(92, 92), Children = [icon] }, label],
                            },
                        ],
                    },
                ],
            },
            Feel = new PressFeel(face, Depth),
        ];
        (Text, Family) = (text, family);
    }

    public PressFeel Feel { get; }

    /// <summary>Vertical offset of the face, which sinks when the button is pressed.</summary>
    public float FaceY => face.Y;

    /// <summary>Lies on its face below the word, and sinks with it: snow, say.</summary>
    public Box? Trim
    {
        init
        {
            if (value is not null) face.Insert(0, value);
        }
    }

    /// <summary>Its word, which is set in capitals.</summary>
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

    /// <summary>What it is for, told by its colour. <see cref="Look.Off"/> makes it look out of reach though it can be pressed.</summary>
    public Family Family
    {
        get;
        set
        {
            field = value;
            Dress();
        }
    }

    /// <summary>A picture before the word; none when empty.</summary>
    public string Icon
    {
        get;
        set
        {
            field = value;
            Dress();
        }
    } = "";

    /// <summary>In the units of a button 176 high.</summary>
    public float LetterSize
    {
        get;
        init
        {
            field = value;
            Dress();
        }
    } = 76;

    public override bool Interactable
    {
        get => base.Interactable;
        set
        {
            base.Interactable = value;
            Dress();
        }
    }

    void Dress()
    {
        var worn = Interactable ? Family : Look.Off;
        depth.Picture = Picture.Find($"kit/button-{worn.Name}#depth");
        face.Picture = Picture.Find($"kit/button-{worn.Name}#face");
        label.Style = Look.Title(worn, LetterSize);
        iconPlace.Active = Icon.Length > 0;
        if (Icon.Length > 0) icon.Picture = Interactable ? Picture.Find(Icon) : Picture.Find(Icon).Grey;
    }
}
