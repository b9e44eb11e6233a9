using Trillium.Engine;

namespace Trillium.Social;

/// <summary>What happens to the player's account. The flags say whether it went well.</summary>
public sealed class SocialListener
{
    public static SocialListener I => Game.Current.Get(() => new SocialListener());

    /// <summary>From now on the cloud can be asked.</summary>
    public Action? OnFirebaseInitialized { get; set; }

    /// <summary>Each sign-in ends with it.</summary>
    public Action<bool>? OnLoggedIn { get; set; }
    public Action<bool>? OnLinked { get; set; }
    public Action? OnLoggedOut { get; set; }
    public Action<bool>? OnDeletedAccount { get; set; }

    /// <summary>Only for changes of the profile whose caller did not want the answer for itself.</summary>
    public Action<bool>? OnUpdatedProfile { get; set; }
}
