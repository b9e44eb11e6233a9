using Trillium.Cloud;

namespace Trillium.Social;

/// <summary>A gift that is sent with a mail.</summary>
/// <param name="GiftName">The kind of gift, such as "coin".</param>
public sealed record GiftMail(string GiftName, int GiftCount)
{
    public static GiftMail Read(Fields gift) => new(gift.GetString("nameGift"), (int)Math.Clamp(gift.GetLong("countGift"), 0, int.MaxValue));

    public Fields Write() => new() { ["nameGift"] = GiftName, ["countGift"] = (long)GiftCount };
}
