using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Shows one of the first three places of a ranking: a flower with a portrait or team badge, in a pot with the name.</summary>
sealed class FlowerPot : Control
{
    const float LandTime = 0.35f, GrowTime = 0.35f, SwayAngle = 1.5f;
    static readonly (string Name, string Ordinal, string StrokeColor, float Height, float FlowerScale, float PotScale)[] looks =
    [
        ("first", "1st", "#8A450A", 628, 0.86f, 1.03f), ("second", "2nd", "#3D5C88", 519, 0.68f, 0.906f),
        ("third", "3rd", "#7A3A22", 519, 0.68f, 0.906f),
    ];

    readonly Image flower, pot;
    readonly Box flowerContent;
    readonly Label nameLabel, teamLabel, scoreLabel;
    RankingRow? shownRow;
    Action<RankingRow>? onClicked;

    /// <param name="placeIndex">Place in the ranking, counted from 0.</param>
    public FlowerPot(int placeIndex) : base(looks[placeIndex].Name)
    {
        var look = looks[placeIndex];
        Size = new(540 * look.FlowerScale, look.Height);
        Pivot = new(0.5f, 1);
        Children =
        [
            // The flower grows and sways around its lower end, behind the pot.
            flower = new($"ranking/flower-{look.Name}")
            {
                Pivot = new(0.5f, 690 / 700f), Y = 690 * look.FlowerScale, Size = new Vector2(540, 700) * look.FlowerScale,
                Children = [new PicturePart(0, 0, 540, 700) { Children = [flowerContent = new() { Anchor = Anchor.Fill }] }],
            },
            pot = new($"ranking/pot-{look.Name}")
            {
                Anchor = Anchor.Bottom, Pivot = new(0.5f, 1), Size = new Vector2(320, 220) * look.PotScale,
                Children =
                [
                    CreateLabelBox(new(160, 34), new(look.Ordinal, CreateStyle(44))),
                    CreateLabelBox(new(160, 110), nameLabel = new("", CreateStyle(40)) { IsPlainText = true, ShrinksToFit = true }),
                    CreateLabelBox(new(160, 135), teamLabel = new("", CreateStyle(26)) { IsPlainText = true, ShrinksToFit = true }),
                    CreateLabelBox(new(160, 160), scoreLabel = new("", CreateStyle(30)) { ShrinksToFit = true }),
                ],
            },
        ];

        Add(new PressEffect());
        Clicked += () =>
        {
            if (shownRow is not null) onClicked?.Invoke(shownRow);
        };

        TextStyle CreateStyle(float size) =>
            Look.Title(Look.Honey, size) with { Stroke = look.StrokeColor, Shadow = look.StrokeColor, StrokeWidth = size * 0.2f };
    }

    /// <param name="row">The player or team to show; null for an empty pot.</param>
    /// <param name="caption">Text in front of the score.</param>
    public void Show(RankingRow? row, bool isTeam, string caption, Action<RankingRow> onClicked)
    {
        shownRow = row;
        this.onClicked = onClicked;
        flower.Active = row is not null;
        flowerContent.DestroyChildren();
        if (row is null)
        {
            (nameLabel.Text, teamLabel.Text, scoreLabel.Text) = ("", "", "");
            return;
        }
        teamLabel.Text = isTeam ? "" : row.Entry!.GuildName;
        // Make room for the team between name and score.
        (nameLabel.Y, scoreLabel.Y) = teamLabel.Text.Length > 0 ? (-17, 13) : (0, 0);
        scoreLabel.Text = $"{caption} {NumberLabel.GroupThousands(row.Entry!.Value)}".Trim();
        if (isTeam)
        {
            nameLabel.Text = row.Entry.DisplayName;
            flowerContent.Add(CreatePictureBox(174, 170, 192, 198, new TeamBadge(row.Entry.BadgeId, isLarge: true)));
            return;
        }
        var player = Person.FromRow(row);
        nameLabel.Text = player.Name;
        flowerContent.Add(CreatePictureBox(117, 95, 306, 306, new Icon(player.Portrait.LargePicture)));
        flowerContent.Add(CreatePictureBox(332, 322, 88, 88, new Flag(player.Country)));
    }

    /// <summary>Lets the pot fall into place and the flower grow.</summary>
    public void AnimateIn(float delay)
    {
        pot.KillTweens();
        flower.KillTweens();
        (pot.Y, pot.Alpha, flower.Zoom) = (-120, 0, 0);
        pot.FadeTo(1, 0.1f).After(delay);
        pot.MoveYTo(0, LandTime).With(Ease.OutBack).After(delay);
        flower.ScaleTo(1, GrowTime).With(Ease.OutBack).After(delay + LandTime * 0.7f);
        // Each flower sways at a different speed, because equal movements would look mechanical.
        flower.Rotation = -SwayAngle;
        flower.TurnTo(SwayAngle, 2.5f + delay * 4).With(Ease.InOutSine).Forever().PingPong();
    }

    /// <summary>Places a picture in the flower. Position and size are in units of the flower's drawing.</summary>
    static Box CreatePictureBox(float x, float y, float width, float height, Icon picture) =>
        new() { Anchor = Anchor.TopLeft, Pivot = default, Position = new(x, y), Size = new(width, height), Children = [picture] };

    static PicturePart CreateLabelBox(Vector2 middle, Label label)
    {
        (label.Anchor, label.Size) = (Anchor.Fill, default);
        return new(middle.X - 118, middle.Y - 30, 236, 60) { Children = [label] };
    }
}
