using Trillium.App;
using Trillium.Cloud;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>What team mates ask each other for. Giving it costs nothing, and it comes by mail.</summary>
/// <param name="Id">How the cloud calls it.</param>
/// <param name="Reward">So many of it.</param>
sealed record TeamGift(string Id, string Name, string Picture, Func<int, Reward> Reward)
{
    static readonly RewardKind heart = new()
    {
        Code = "live", Picture = "kit/heart", Amount = count => $"+{count}", Grant = (count, _) => GameData.IncreaseHeart(count),
    };

    public static readonly TeamGift Coins = new("coin", "coins", "chat/coins", Kit.Reward.Coins)
    {
        Announcement = "asked for coins", LastAsk = "AskCoin",
    };

    public static readonly TeamGift Hearts = new("live", "hearts", "chat/heart", count => new(heart, count))
    {
        Announcement = "asked for lives", LastAsk = "AskLive",
    };

    static readonly TeamGift[] all = [Coins, Hearts];

    /// <summary>The text of an ask, for those whose game does not know it as one.</summary>
    public required string Announcement { get; init; }

    /// <summary>Under which key the time of the last ask is kept.</summary>
    public required string LastAsk { get; init; }

    /// <summary>What one gift brings, and how long one waits between two asks.</summary>
    public GiftRule Rule => CloudSettings.Default.Gifts[Id];

    /// <summary>The type of the message that asks for it.</summary>
    public string AskType => $"donate_{Id}";

    /// <summary>Null for a message that asks for nothing.</summary>
    public static TeamGift? Asked(ChatMessage message) => Array.Find(all, gift => gift.AskType == message.TypeChat);

    /// <summary>Null for a mail with nothing in it.</summary>
    public static TeamGift? In(MailMessage mail) => mail.GiftMails is [var content] ? Find(content.NameGift) : null;

    /// <summary>What the mail says is paid.</summary>
    public static Reward RewardOf(MailMessage mail) => In(mail)!.Reward(mail.GiftMails[0].CountGift);

    public static TeamGift? Find(string id) => Array.Find(all, gift => gift.Id == id);
}
