using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Asks the player's team for a gift. Shows the remaining time until the next request is possible.</summary>
sealed class GiftRequestButton : PushButton
{
    readonly string label;
    readonly TeamGift gift;

    public GiftRequestButton(string label, ColorFamily colors, TeamGift gift) : base(label, colors)
    {
        (this.label, this.gift) = (label, gift);
        Clicked += () =>
        {
            TeamChat.I.RequestGift(gift);
            Refresh();
        };
        Refresh();
    }

    protected override void OnCreate() => Scope.Every(1, Refresh);

    void Refresh()
    {
        var timeLeft = TeamChat.GetTimeToNextRequest(gift);
        var isReady = timeLeft <= TimeSpan.Zero;
        (Text, Icon) = isReady ? (label, "") : (Day.FormatCountdown(timeLeft), "icons/clock");
        Interactable = isReady && !TeamChat.I.IsRequestingGift;
    }
}
