using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;

namespace Trillium.Shop;

/// <summary>The easel at the top of the collection tab, with one large picture and a button for the next step.</summary>
public sealed class Easel : Box
{
    const float AppearTime = 0.3f;

    readonly Box content = new("stand") { Anchor = Anchor.Fill };

    public Easel() : base("easel")
    {
        Anchor = Anchor.Fill;
        Children = [new Image("collection/easel") { Y = 584 }, content];
    }

    /// <summary>Called when the player chooses the picture's place as background.</summary>
    public required Action<CollectionItemData> Choose { get; init; }
    /// <summary>Called when the player claims the reward of a complete picture.</summary>
    public required Action<CollectionItemData> Claim { get; init; }

    /// <summary>The picture on the easel.</summary>
    public CollectionItemData? Theme { get; private set; }

    public void Show(CollectionItemData item, bool isAnimated = false)
    {
        Theme = item;
        content.DestroyChildren();
        var picture = content.Add(new Box
        {
            Y = 578, Size = new(930, 850),
            Children =
            [
                new Box
                {
                    Y = 405, Size = new(770, 650),
                    Children = [new SoftShadow(),
                        new Shine { MinAlpha = 0.6f, Y = -20, Size = new(86, 96), Active = item.Status == ThemeStatus.Complete }],
                },
                new PictureFrame(new(item)) { X = 15, Y = 385 },
                new Skin("collection/plate") { Anchor = Anchor.Top, Y = 770, Size = new(784, 150), Children = [.. CreatePlateParts(item)] },
            ],
        });
        if (isAnimated) picture.Appear(seconds: AppearTime);
    }

    IEnumerable<Box> CreatePlateParts(CollectionItemData item)
    {
        var isChosen = item == ThemeManager.I.Selected;
        yield return new Label(item.ThemeTitle, Look.Text with { Weight = FontWeight.ExtraBold })
        {
            Anchor = Anchor.TopLeft, Pivot = new(0, 0.5f), Position = new(42, 46), AutoSize = true,
        };
        if (item.IsCollect)
        {
            // The first picture is not one place: it lets the places change from level to level.
            var bringsPlaces = item == ThemeManager.I.Items[0] && SpecialThemeManager.I.CurrentTheme is null;
            var text = bringsPlaces ? "New places on the way" : isChosen ? "You play here" : "It is all yours";
            yield return new Label(text, Look.Text with { Size = 34 })
            {
                Anchor = Anchor.TopLeft, Pivot = new(0, 0.5f), Position = new(42, 96), AutoSize = true,
            };
        }
        else
        {
            yield return new ProgressBar
            {
                Anchor = Anchor.TopLeft, Position = new(182, 98), Size = new(284, 42),
                Progress = item.TotalCollectedPieces / (float)CollectionItemData.PieceCount,
            };
            yield return new Label(PieceCountLabel.Format(item.TotalCollectedPieces), Look.Text with { Weight = FontWeight.ExtraBold, Size = 44 })
            {
                Anchor = Anchor.TopLeft, Position = new(380, 96),
            };
        }
        var (buttonText, family, onClick) = item.Status == ThemeStatus.Complete ? ("CLAIM", Look.Leaf, () => Claim(item))
            : item.IsCollect && !isChosen ? ("CHOOSE", Look.Leaf, () => Choose(item))
            : ("PLAY", Look.Honey, (Action)StateHome.I.PressPlay);
        yield return new PushButton(buttonText, family) { X = 218, Y = 62, Size = new(306, 138), OnClick = onClick };
    }
}
