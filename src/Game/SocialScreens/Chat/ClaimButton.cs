using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Claims a gift. Shows a clock while the cloud has not answered.</summary>
sealed class ClaimButton() : PushButton("CLAIM", Look.Leaf)
{
    public void Show(MailMessage gift)
    {
        var isWaiting = SocialMailManager.I.IsWaiting(gift);
        (Text, Icon, Interactable) = (isWaiting ? "" : "CLAIM", isWaiting ? "icons/clock" : "", !isWaiting);
    }
}
