using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>A small picture in the collection. A tap puts it on the easel.</summary>
public sealed class ThemeCard : Control
{
    static readonly Vector2 picturePosition = new(158, 136), pictureSize = new(286, 238);

    public ThemeCard(CollectionItemData theme, bool isChosen, Action onClick, Action onChoose, Action onClaim) : base(theme.ThemeTitle)
    {
        Size = new(316, 282);
        Children =
        [
            new SoftShadow(),
            new Shine { MinAlpha = 0.6f, Active = theme.Status == ThemeStatus.Complete },
            new PuzzlePicture(theme) { Anchor = Anchor.TopLeft, Position = picturePosition, Size = pictureSize },
        ];
        if (theme.Status == ThemeStatus.Lock)
            Add(new Fill { Anchor = Anchor.TopLeft, Position = picturePosition, Size = pictureSize, Tint = "#DDEBF0B8" });
        Add(new Skin(isChosen ? "collection/card-chosen" : "collection/card"));
        foreach (var sign in CreateStatusParts(theme, isChosen, onChoose, onClaim)) Add(sign);
        Add(new PressEffect());
        Clicked += theme.Status == ThemeStatus.Lock ? ExplainLock : onClick;

        void ExplainLock()
        {
            Sounds.I.Play("ui_decline");
            Rattle(Find<Image>("icons/lock")!);
            Tooltip.Show(this, $"To find its pieces, finish the pictures before it or reach level {theme.LevelUnlock}.");
        }
    }

    /// <summary>Shakes the padlock of a locked picture.</summary>
    static void Rattle(Image padlock)
    {
        padlock.KillTweens();
        var shaking = padlock.Sequence();
        foreach (var angle in new[] { -22, 20, -15, 10, 0 }) shaking.Append(padlock.TurnTo(angle, 0.06f));
    }

    /// <summary>Creates the labels and buttons for the picture's state.</summary>
    static IEnumerable<Box> CreateStatusParts(CollectionItemData theme, bool isChosen, Action onChoose, Action onClaim)
    {
        switch (theme.Status)
        {
            case ThemeStatus.Lock:
                yield return new Image("icons/lock") { Y = 100, Size = new(88, 88) };
                yield return new Label($"Level {theme.LevelUnlock}", Look.Title(Look.Sky, 37)) { Y = 186 };
                break;
            case ThemeStatus.Progress:
                yield return new CountLabel(theme) { Y = 240 };
                break;
            case ThemeStatus.Complete:
                yield return CreateButton("CLAIM", Look.Honey, onClaim);
                break;
            case ThemeStatus.Collected when isChosen:
                yield return new Image("icons/check") { Position = new(124, 28), Size = new(84, 84) };
                break;
            default:
                yield return CreateButton("CHOOSE", Look.Leaf, onChoose);
                break;
        }
    }

    static PushButton CreateButton(string text, ColorFamily family, Action onClick) =>
        new(text, family) { Y = 238, Size = new(190, 80), OnClick = onClick };
}
