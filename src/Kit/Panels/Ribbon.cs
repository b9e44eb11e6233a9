using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A ribbon with a title that follows its curve; petal pink unless given a colour.</summary>
public class Ribbon : Skin
{
    /// <summary>How far the band's line falls from its middle: this times the square of the distance from it.</summary>
    const float Fall = 8.4e-5f;

    const float WordsDelay = 0.2f, WordsTime = 0.5f;

    readonly Label title;
    readonly TitleFlowers flowers = new();
    bool wasShown;

    /// <param name="title">Its words begin with capitals.</param>
    public Ribbon(string title, Family? family = null) : base(PictureOf(family))
    {
        Anchor = Anchor.Top;
        Size = Picture.Size;
        Children =
        [
            new PicturePart(150, 56, 600, 116)
            {
                Children = [this.title = new(title, Look.Title(family ?? Look.Petal)) { Anchor = Anchor.Fill, Shrinks = true, IsPlain = true }],
            },
            new PicturePart(0, 0, 900, 232) { Children = [flowers] },
        ];
        this.title.Curve = aside => -Fall * aside * aside;
    }

    public string Title { get => title.Text; set => title.Text = value; }

    /// <summary>How far below their usual place the words stand, on a ribbon with something on its upper edge.</summary>
    public float Sink { init => title.Y = value; }

    /// <summary>Whether flowers open at its ends.</summary>
    public bool HasFlowers { get => flowers.Active; set => flowers.Active = value; }

    /// <summary>Takes another title and colour while it is seen.</summary>
    public void Change(string title, Family family)
    {
        var cloth = Picture.Find(PictureOf(family));
        if (cloth == Picture && title == Title) return;
        Picture = cloth;
        (this.title.Text, this.title.Style) = (title, Look.Title(family));
        Open();
    }

    /// <summary>Keeps its right end free for a key, or no longer.</summary>
    public void MakeRoomForKey(bool hasKey = true) => flowers.AreBoth = !hasKey;

    /// <summary>Each time its screen comes into sight the words swell and the flowers open.</summary>
    protected override void OnFrame()
    {
        var isShown = Above<Canvas>() is { IsShown: true };
        if (isShown && !wasShown) Open();
        wasShown = isShown;
    }

    static string PictureOf(Family? family) => family is null || family == Look.Petal ? "kit/ribbon" : $"kit/ribbon-{family.Name}";

    void Open()
    {
        title.KillTweens();
        title.Zoom = 0;
        title.ScaleTo(1, WordsTime).With(Ease.OutBack).After(WordsDelay);
        if (HasFlowers) flowers.Open();
    }
}
