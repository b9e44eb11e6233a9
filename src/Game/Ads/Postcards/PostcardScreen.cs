using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Ads;

/// <summary>Turns over a postcard and lets one look at it for a moment. Whoever has seen it taps it away.</summary>
sealed class PostcardScreen : AdScreen
{
    const float TurnTime = 0.35f, LookTime = 3;

    readonly Postcard card;
    readonly Veil veil;

    /// <param name="place">That of the screen on which it falls.</param>
    public PostcardScreen(Postcard card, Place place, Action<bool> ended) : base("Postcard", ended)
    {
        this.card = card;
        card.Y = 930;
        Children = [veil = new() { Scene = place, OnClick = Go }, card];
    }

    protected override bool IsSeen => true;

    protected override IEnumerator<Wait> Show()
    {
        (card.Scale, card.Rotation, card.Stamp.Zoom) = (new(0, 0.8f), -8, 0);
        // It was painted long ago, and may have made room for what was seen since.
        var art = Game.Find<Window>()?.Prepare(card.FindAll<Image>().Select(image => image.Picture), Postcard.ViewScale);
        yield return Wait.Until(() => art is not { IsDone: false });
        Sounds.I.Play("popUp");
        card.ScaleTo(Vector2.One, TurnTime).With(Ease.OutBack);
        card.TurnTo(-2, 2 * TurnTime).With(Ease.OutBack);
        card.Stamp.ScaleTo(1, TurnTime).With(Ease.OutBack).After(TurnTime);
        yield return Wait.Seconds(2 * TurnTime);
        card.Writer.React(PlaceMood.Won);
        yield return Wait.Seconds(LookTime - TurnTime);
        Go();
    }

    /// <summary>The card flies off whole: one would read what lies behind it among its own words.</summary>
    protected override Tween Depart()
    {
        card.KillTweens();
        card.TurnTo(6, FadeTime).With(Ease.InQuad);
        card.MoveBy(new(0, -Canvas.DesignSize.Y), FadeTime).With(Ease.InQuad);
        return veil.FadeTo(0, FadeTime);
    }
}
