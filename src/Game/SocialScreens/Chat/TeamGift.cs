using Trillium.App;
using Trillium.Cloud;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>A gift that team members can ask each other for. It costs the giver nothing, and arrives by mail.</summary>
/// <param name="Id">Id of the gift in the cloud.</param>
/// <param name="Reward">Creates the reward for a quantity.</param>
sealed record TeamGift(string Id, string Name, string Picture, Func<int, Reward> Reward)
{
    static readonly RewardKind heart = new()
    {
        Code = "live", Picture = "kit/heart", FormatAmount = count => $"+{count}", Grant = (count, _) => GameData.IncreaseHeart(count),
    };

    public static readonly TeamGift Coins = new("coin", "coins", "chat/coins", Kit.Reward.Coins)
    {
        RequestText = "asked for coins",
    };

    public static readonly TeamGift Hearts = new("live", "hearts", "chat/heart", count => new(heart, count))
    {
        RequestText = "asked for lives",
    };

    static readonly TeamGift[] all = [Coins, Hearts];

    /// <summary>Text of the message that asks for this gift. The chat does not show it.</summary>
    public required string RequestText { get; init; }

    /// <summary>Quantity of a gift, and the minimum time between two requests.</summary>
    public GiftRule Rule => CloudSettings.Default.GiftRules[Id];

    /// <summary>Type of the message that asks for this gift.</summary>
    public string RequestType => $"donate_{Id}";

    /// <summary>Returns the gift that a message asks for, or null if it is not a request.</summary>
    public static TeamGift? FindRequested(ChatMessage message) => Array.Find(all, gift => gift.RequestType == message.TypeChat);

    /// <summary>Returns the gift in a mail, or null if it contains none.</summary>
    public static TeamGift? FindIn(MailMessage mail) => mail.GiftMails is [var content] ? Find(content.GiftName) : null;

    /// <summary>Returns the reward with the quantity stated in the mail.</summary>
    public static Reward GetReward(MailMessage mail) => FindIn(mail)!.Reward(mail.GiftMails[0].GiftCount);

    public static TeamGift? Find(string id) => Array.Find(all, gift => gift.Id == id);
}
