using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>Card with a small picture in the collection tab. A tap shows the picture large, or explains how to unlock it.</summary>
public sealed class ThemeCard : Control
{
    static readonly Vector2 picturePosition = new(158, 136), pictureSize = new(286, 238);

    public ThemeCard(CollectionItemData item, bool isChosen, Action onClick, Action onChoose, Action onClaim) : base(item.ThemeTitle)
    {
        Size = new(316, 282);
        Children =
        [
            new SoftShadow(),
            new Shine { MinAlpha = 0.6f, Active = item.Status == ThemeStatus.Complete },
            new PuzzlePicture(item) { Anchor = Anchor.TopLeft, Position = picturePosition, Size = pictureSize },
        ];
        if (item.Status == ThemeStatus.Lock)
            Add(new Fill { Anchor = Anchor.TopLeft, Position = picturePosition, Size = pictureSize, Tint = "#DDEBF0B8" });
        Add(new Skin(isChosen ? "collection/card-chosen" : "collection/card"));
        foreach (var part in CreateStatusParts(item, isChosen, onChoose, onClaim)) Add(part);
        Add(new PressEffect());
        Clicked += item.Status == ThemeStatus.Lock ? ExplainLock : onClick;

        void ExplainLock()
        {
            Sounds.I.Play("ui_decline");
            Shake(Find<Image>("icons/lock")!);
            // The second picture has none before it that could be finished: the first one needs no pieces.
            var otherWay = item == ThemeManager.I.Items[1] ? "" : "finish the pictures before it or ";
            Tooltip.Show(this, $"To find its pieces, {otherWay}reach level {NumberLabel.GroupThousands(item.LevelUnlock)}");
        }
    }

    /// <summary>Shakes the padlock of a locked picture.</summary>
    static void Shake(Image padlock)
    {
        padlock.KillTweens();
        var shaking = padlock.Sequence();
        foreach (var angle in new[] { -22, 20, -15, 10, 0 }) shaking.Append(padlock.TurnTo(angle, 0.06f));
    }

    static IEnumerable<Box> CreateStatusParts(CollectionItemData item, bool isChosen, Action onChoose, Action onClaim)
    {
        switch (item.Status)
        {
            case ThemeStatus.Lock:
                yield return new Image("icons/lock") { Y = 100, Size = new(88, 88) };
                yield return new Label($"Level {NumberLabel.GroupThousands(item.LevelUnlock)}", Look.Title(Look.Sky, 37)) { Y = 186 };
                break;
            case ThemeStatus.Progress:
                yield return new PieceCountLabel(item) { Y = 240 };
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
