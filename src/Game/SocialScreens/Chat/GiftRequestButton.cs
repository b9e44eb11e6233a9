using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Asks the player's team for a gift. Shows the remaining time until that is possible again.</summary>
sealed class GiftRequestButton : PushButton
{
    readonly string label;
    readonly TeamGift gift;

    public GiftRequestButton(string label, ColorFamily family, TeamGift gift) : base(label, family)
    {
        (this.label, this.gift) = (label, gift);
        Clicked += () => TeamChat.I.RequestGift(gift);
        Refresh();
    }

    protected override void OnCreate() => Scope.Every(1, Refresh);

    void Refresh()
    {
        var left = TeamChat.GetTimeToNextRequest(gift);
        var isReady = left <= TimeSpan.Zero;
        (Text, Icon, Interactable) = (isReady ? label : Day.FormatCountdown(left), isReady ? "" : "icons/clock", isReady);
    }
}
