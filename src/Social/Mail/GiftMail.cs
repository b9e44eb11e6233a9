using Trillium.Cloud;

namespace Trillium.Social;

/// <summary>What lies in a mail.</summary>
/// <param name="NameGift">Its kind, as "coin".</param>
public sealed record GiftMail(string NameGift, int CountGift)
{
    public static GiftMail Read(Fields gift) => new(gift.Text("nameGift"), (int)Math.Clamp(gift.Whole("countGift"), 0, int.MaxValue));

    public Fields Write() => new() { ["nameGift"] = NameGift, ["countGift"] = (long)CountGift };
}
