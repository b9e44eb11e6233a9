using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Asks the player's team for something. While that has to rest, it tells how long.</summary>
sealed class AskButton : PushButton
{
    readonly string word;
    readonly TeamGift gift;

    public AskButton(string word, Family family, TeamGift gift) : base(word, family)
    {
        (this.word, this.gift) = (word, gift);
        Clicked += () => TeamChat.I.Ask(gift);
        Refresh();
    }

    protected override void OnCreate() => Scope.Every(1, Refresh);

    void Refresh()
    {
        var left = TeamChat.UntilNextAsk(gift);
        var isReady = left <= TimeSpan.Zero;
        (Text, Icon, Interactable) = (isReady ? word : Day.Countdown(left), isReady ? "" : "icons/clock", isReady);
    }
}
