using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A round key with an icon; cream unless given a colour of its own.</summary>
public class RoundButton : Control
{
    const float Depth = 8;
    readonly Icon icon;

    public RoundButton(string icon, Family? family = null) : base(icon)
    {
        Size = new(106, 116);
        var key = family is null ? "kit/button-round" : $"kit/button-round-{family.Name}";
        var face = new Skin($"{key}#face")
        {
            Children = [new PicturePart(20, 18, 88, 88) { Children = [this.icon = new(icon)] }],
        };
        Children = [new SoftShadow(), new Skin($"{key}#depth"), face, Feel = new PressFeel(face, Depth)];
        Icon = icon;
    }

    public PressFeel Feel { get; }

    public string Icon
    {
        get;
        set
        {
            field = value;
            Dress();
        }
    }

    public override bool Interactable
    {
        get => base.Interactable;
        set
        {
            base.Interactable = value;
            Dress();
        }
    }

    void Dress() => icon.Picture = Interactable ? Picture.Find(Icon) : Picture.Find(Icon).Grey;
}
