using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>One of the three best: their face in the heart of a flower, their name on its pot. A place that nobody holds is an empty pot.</summary>
sealed class FlowerPot : Control
{
    const float LandTime = 0.35f, GrowTime = 0.35f, Sway = 1.5f;
    static readonly (string Name, string Word, string Glaze, float Height, float Flower, float Pot)[] looks =
    [
        ("first", "1st", "#8A450A", 628, 0.86f, 1.03f), ("second", "2nd", "#3D5C88", 519, 0.68f, 0.906f),
        ("third", "3rd", "#7A3A22", 519, 0.68f, 0.906f),
    ];

    readonly Image flower, pot;
    readonly Box heart;
    readonly Label name, score;
    RankingRow? held;
    Action<RankingRow>? open;

    /// <param name="place">Counted from 0.</param>
    public FlowerPot(int place) : base(looks[place].Name)
    {
        var look = looks[place];
        Size = new(540 * look.Flower, look.Height);
        Pivot = new(0.5f, 1);
        Children =
        [
            // It sways and grows where it comes out of the pot.
            flower = new($"ranking/flower-{look.Name}")
            {
                Pivot = new(0.5f, 690 / 700f), Y = 690 * look.Flower, Size = new Vector2(540, 700) * look.Flower,
                Children = [new PicturePart(0, 0, 540, 700) { Children = [heart = new() { Anchor = Anchor.Fill }] }],
            },
            pot = new($"ranking/pot-{look.Name}")
            {
                Anchor = Anchor.Bottom, Pivot = new(0.5f, 1), Size = new Vector2(320, 220) * look.Pot,
                Children =
                [
                    On(new(160, 34), new(look.Word, Written(44))),
                    On(new(160, 110), name = new("", Written(40)) { IsPlain = true, Shrinks = true }),
                    On(new(160, 160), score = new("", Written(30)) { Shrinks = true }),
                ],
            },
        ];

        Add(new PressFeel());
        Clicked += () =>
        {
            if (held is not null) open?.Invoke(held);
        };

        TextStyle Written(float size) => Look.Title(Look.Honey, size) with { Stroke = look.Glaze, Shadow = look.Glaze, StrokeWidth = size * 0.2f };
    }

    /// <param name="row">Null while nobody holds the place.</param>
    /// <param name="caption">What the number means.</param>
    public void Show(RankingRow? row, bool isTeam, string caption, Action<RankingRow> open)
    {
        held = row;
        this.open = open;
        flower.Active = row is not null;
        heart.DestroyChildren();
        if (row is null)
        {
            (name.Text, score.Text) = ("", "");
            return;
        }
        score.Text = $"{caption} {Number.Group(row.Entry!.Value)}".Trim();
        if (isTeam)
        {
            name.Text = row.Entry.DisplayName;
            heart.Add(At(174, 170, 192, 198, new TeamBadge(row.Entry.BadgeId, isLarge: true)));
            return;
        }
        var player = Person.Of(row);
        name.Text = player.Name;
        heart.Add(At(117, 95, 306, 306, new Icon(player.Portrait.LargePicture)));
        heart.Add(At(332, 322, 88, 88, new Flag(player.Country)));
    }

    /// <summary>The pot lands, and its flower grows from the rim.</summary>
    public void Land(float delay)
    {
        pot.KillTweens();
        flower.KillTweens();
        (pot.Y, pot.Alpha, flower.Zoom) = (-120, 0, 0);
        pot.FadeTo(1, 0.1f).After(delay);
        pot.MoveYTo(0, LandTime).With(Ease.OutBack).After(delay);
        flower.ScaleTo(1, GrowTime).With(Ease.OutBack).After(delay + LandTime * 0.7f);
        // Five to seven seconds to and fro, never in step with the others.
        flower.Rotation = -Sway;
        flower.TurnTo(Sway, 2.5f + delay * 4).With(Ease.InOutSine).Forever().ToAndFro();
    }

    /// <summary>In the flower's own units, whose heart has its middle at 270, 270.</summary>
    static Box At(float x, float y, float width, float height, Icon picture) =>
        new() { Anchor = Anchor.TopLeft, Pivot = default, Position = new(x, y), Size = new(width, height), Children = [picture] };

    static PicturePart On(Vector2 middle, Label label)
    {
        (label.Anchor, label.Size) = (Anchor.Fill, default);
        return new(middle.X - 118, middle.Y - 30, 236, 60) { Children = [label] };
    }
}
