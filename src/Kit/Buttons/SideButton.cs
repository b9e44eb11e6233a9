using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A feature's button at the side of the home screen: a picture, a short text such as the time left, and a badge.</summary>
public class SideButton : Control
{
    const float PressDepth = 8;
    readonly Label label;
    readonly Badge badge;
    readonly Image padlock, face;

    public SideButton(string icon, string text) : this(new Icon(icon), text) { }

    /// <summary>The picture must scale to the size of its parent, as the <see cref="HomeIcons"/> do.</summary>
    public SideButton(Box picture, string text) : base(text)
    {
        Size = new(160, 174);
        face = new("kit/button-round#face")
        {
            Y = 83, Size = new(152, 166),
            Children = [new PicturePart(13, 7, 102, 102) { Children = [IconBox = picture] }],
        };
        Children =
        [
            new Box { Y = 83, Size = face.Size, Children = [new SoftShadow()] },
            new Image("kit/button-round#depth") { Y = 83, Size = face.Size },
            face,
            new Image("kit/label")
            {
                Y = 151, Size = new(160, 46),
                Children = [label = new(text, Look.SmallText) { Anchor = Anchor.Fill, Size = new(-28, 0), ShrinksToFit = true }],
            },
            padlock = new("icons/lock") { Position = new(46, 98), Size = new(62, 62), Active = false },
            badge = new() { Position = new(63, 17) },
            new PressEffect(face, PressDepth),
        ];
    }

    public Box IconBox { get; private set; }

    /// <summary>Replaces the picture. The new one is grey if <see cref="IsGrey"/> is true.</summary>
    public void SetIcon(Box icon)
    {
        IconBox.Parent!.Add(icon);
        IconBox.Destroy();
        IconBox = icon;
        UpdateColors();
    }

    /// <summary>Adds a drawing with two parts: "back" is placed behind the button, "front" on it.</summary>
    public void Decorate(string drawing)
    {
        // The drawing has the same scale as the button's picture, which is 128 units wide, but is larger.
        var scale = face.Width / 128;
        Insert(0, CreatePart("back", face.Y));
        face.Add(CreatePart("front", face.Height / 2));

        Image CreatePart(string name, float centerY) => new($"{drawing}#{name}") { Y = centerY - 6 * scale, Size = new Vector2(192, 204) * scale };
    }

    public string Text { get => label.Text; set => label.Text = value; }

    /// <summary>Whether the feature is still locked. The button can be clicked nevertheless.</summary>
    public bool IsLocked
    {
        get => padlock.Active;
        set
        {
            if (value == padlock.Active) return;
            padlock.Active = IsGrey = value;
        }
    }

    /// <summary>Whether the picture is shown without colours, because the feature is not available now.</summary>
    public bool IsGrey
    {
        get;
        set
        {
            if (value == field) return;
            field = value;
            UpdateColors();
        }
    }

    /// <summary>Number on the badge; 0 for none.</summary>
    public int BadgeCount { get => badge.Count; set => badge.Count = value; }

    void UpdateColors()
    {
        foreach (var image in IconBox.FindAll<Image>())
        {
            var picture = Engine.Picture.Find(image.Picture.Name);
            image.Picture = IsGrey ? picture.Grey : picture;
        }
    }
}
