using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A row in a ranking of players or teams: rank, picture, name and score.</summary>
public abstract class RankedRow<T> : PaperRow<T>
{
    /// <summary>Distance from the left edge to the name.</summary>
    const float SpaceBeforeName = 276;

    static readonly Color ownCaptionColor = "#8A5A14";

    readonly Label rank, name, caption, score;
    readonly Box? details;

    /// <param name="picture">Picture of the player or team.</param>
    /// <param name="details">Shown below the name while it is active; null for none.</param>
    /// <param name="spaceAfterName">Distance from the name to the right edge.</param>
    protected RankedRow(Box picture, Box? details = null, float spaceAfterName = 290)
    {
        this.details = details;
        (Anchor, Size) = (Anchor.FillTop, new(0, 125));
        (picture.Anchor, picture.Position, picture.Size) = (Anchor.Left, new(196, -5), new(96, 96));
        Add(rank = new("", Look.Text with { Size = 46, Weight = FontWeight.ExtraBold })
        {
            Anchor = Anchor.Left, Position = new(80, -5), Size = new(116, 60), ShrinksToFit = true,
        });
        Add(picture);
        Add(new Box
        {
            Anchor = Anchor.Fill, Size = new(-SpaceBeforeName - spaceAfterName, 0), Position = new((SpaceBeforeName - spaceAfterName) / 2, -5),
            Children =
            [
                name = new("", Look.Text with { Size = 43 })
                {
                    Anchor = Anchor.Fill, Align = TextAlign.Left, ShrinksToFit = true, IsPlainText = true,
                },
                .. details is null ? Array.Empty<Box>() : [details],
            ],
        });
        Add(new Row
        {
            Anchor = Anchor.Right, Pivot = new(1, 0.5f), Position = new(-38, -5), Gap = 14,
            Children =
            [
                caption = new("", Look.Text with { Size = 31 }) { AutoSize = true },
                score = new("", Look.Text with { Size = 48, Weight = FontWeight.ExtraBold }) { AutoSize = true },
            ],
        });
    }

    /// <param name="rank">Rank of the player or team, counted from 1.</param>
    /// <param name="caption">Text before the score, such as "Level".</param>
    protected void Fill(int rank, string name, int score, bool isOwn, string caption = "")
    {
        this.name.Y = details is { Active: true } ? -19 : 0;
        Background = isOwn ? RowStyle.Highlighted : RowStyle.Default;
        (this.rank.Text, this.name.Text, this.score.Text) = (NumberLabel.GroupThousands(rank), name, NumberLabel.GroupThousands(score));
        this.name.Style = this.name.Style with { Weight = isOwn ? FontWeight.ExtraBold : FontWeight.Bold };
        (this.caption.Text, this.caption.Style) = (caption, this.caption.Style with { Top = isOwn ? ownCaptionColor : Look.SecondaryText.Top });
    }
}
