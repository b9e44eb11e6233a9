using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A round button with an icon; cream by default.</summary>
public class RoundButton : Control
{
    const float PressDepth = 8;
    readonly Icon icon;

    public RoundButton(string icon, ColorFamily? family = null) : base(icon)
    {
        Size = new(106, 116);
        var picture = family is null ? "kit/button-round" : $"kit/button-round-{family.Name}";
        var face = new Skin($"{picture}#face") { Children = [new PicturePart(20, 18, 88, 88) { Children = [this.icon = new(icon)] }] };
        Children = [new SoftShadow(), new Skin($"{picture}#depth"), face, PressEffect = new PressEffect(face, PressDepth)];
        Icon = icon;
    }

    public PressEffect PressEffect { get; }

    /// <summary>Name of the icon's picture.</summary>
    public string Icon
    {
        get;
        set
        {
            field = value;
            UpdateIcon();
        }
    }

    public override bool Interactable
    {
        get => base.Interactable;
        set
        {
            base.Interactable = value;
            UpdateIcon();
        }
    }

    void UpdateIcon() => icon.Picture = Interactable ? Picture.Find(Icon) : Picture.Find(Icon).Grey;
}
