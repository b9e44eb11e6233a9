namespace Trillium.SocialScreens;

/// <summary>Kind of a line in the team's chat.</summary>
enum ChatKind
{
    /// <summary>A message from another member.</summary>
    Message,
    OwnMessage,
    /// <summary>A member has joined or left, or leads the team now.</summary>
    Notice,
    /// <summary>A member asks for a gift.</summary>
    GiftRequest,
    /// <summary>A member has sent the player a gift.</summary>
    Gift,
}
