using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Ads;

/// <summary>Shows a postcard as a full-screen ad for some seconds. A tap closes it early.</summary>
sealed class PostcardScreen : AdScreen
{
    const float AppearTime = 0.35f, ReadingTime = 3;

    readonly Postcard card;
    readonly BlurredBackground background;

    /// <param name="place">The place shown by the screen behind the postcard.</param>
    public PostcardScreen(Postcard card, Place place, Action<bool> onEnded) : base("Postcard", onEnded)
    {
        this.card = card;
        card.Y = 930;
        Children = [background = new() { SourcePlace = place, OnClick = Close }, card];
    }

    protected override bool IsCompleted => true;

    protected override IEnumerator<Wait> Show()
    {
        (card.Scale, card.Rotation, card.Stamp.Zoom) = (new(0, 0.8f), -8, 0);
        yield return LoadPictures(card, Postcard.ViewScale);
        Sounds.I.Play("popUp");
        card.ScaleTo(Vector2.One, AppearTime).With(Ease.OutBack);
        card.TurnTo(-2, 2 * AppearTime).With(Ease.OutBack);
        card.Stamp.ScaleTo(1, AppearTime).With(Ease.OutBack).After(AppearTime);
        yield return Wait.Seconds(2 * AppearTime);
        card.Writer.React(AnimalMood.Won);
        yield return Wait.Seconds(ReadingTime - AppearTime);
        Close();
    }

    /// <summary>Moves the card off the screen: if it faded, its overlapping parts would shine through.</summary>
    protected override Tween AnimateOut()
    {
        card.KillTweens();
        card.TurnTo(6, FadeTime).With(Ease.InQuad);
        card.MoveBy(new(0, -Canvas.DesignSize.Y), FadeTime).With(Ease.InQuad);
        return background.FadeTo(0, FadeTime);
    }
}
