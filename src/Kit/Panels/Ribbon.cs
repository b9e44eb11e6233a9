using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A curved ribbon with a title; pink by default.</summary>
public class Ribbon : Skin
{
    /// <summary>The ribbon hangs down at both sides, like a parabola: by this factor times the squared distance from its middle.</summary>
    const float Curvature = 8.4e-5f;

    const float TitleTime = 0.4f, InitialTitleZoom = 0.6f;

    readonly Label title;
    readonly TitleFlowers flowers = new();
    bool wasShown;

    public Ribbon(string title, ColorFamily? family = null) : base(PictureOf(family))
    {
        Anchor = Anchor.Top;
        Size = Picture.Size;
        Children =
        [
            new PicturePart(150, 56, 600, 116)
            {
                Children =
                [
                    this.title = new(title, Look.Title(family ?? Look.Petal)) { Anchor = Anchor.Fill, ShrinksToFit = true, IsPlainText = true },
                ],
            },
            new PicturePart(0, 0, 900, 232) { Children = [flowers] },
        ];
        this.title.Curve = x => -Curvature * x * x;
    }

    public string Title { get => title.Text; set => title.Text = value; }

    /// <summary>Moves the title down, for a ribbon with something on its upper edge.</summary>
    public float TitleOffset { init => title.Y = value; }

    /// <summary>Whether the ribbon has flowers at its ends.</summary>
    public bool HasFlowers { get => flowers.Active; set => flowers.Active = value; }

    /// <summary>Changes title and colour with an animation.</summary>
    public void Change(string title, ColorFamily family)
    {
        var picture = Picture.Find(PictureOf(family));
        if (picture == Picture && title == Title) return;
        Picture = picture;
        (this.title.Text, this.title.Style) = (title, Look.Title(family));
        AnimateOpening();
    }

    /// <summary>Keeps the right end free for a close button, or shows flowers there.</summary>
    public void ReserveRightEnd(bool isReserved = true) => flowers.HasRightFlowers = !isReserved;

    protected override void OnStart() => OnFrame();

    /// <summary>Plays the opening animation of the title each time the screen becomes visible.</summary>
    protected override void OnFrame()
    {
        var isShown = FindParent<Canvas>() is { IsShown: true };
        if (isShown && !wasShown) AnimateOpening();
        wasShown = isShown;
    }

    static string PictureOf(ColorFamily? family) => family is null || family == Look.Petal ? "kit/ribbon" : $"kit/ribbon-{family.Name}";

    void AnimateOpening()
    {
        title.KillTweens();
        title.Zoom = InitialTitleZoom;
        title.ScaleTo(1, TitleTime).With(Ease.OutBack);
        if (HasFlowers) flowers.Open();
    }
}
