using Trillium.Engine;

namespace Trillium.Social;

/// <summary>Events of the player's account and its connection to the cloud. The flags are true for success.</summary>
public sealed class SocialListener
{
    public static SocialListener I => Game.Current.Get(() => new SocialListener());

    /// <summary>Raised when the game's own cloud has been reached for the first time, despite the name.</summary>
    public Action? OnFirebaseInitialized { get; set; }

    /// <summary>Raised when a sign-in has succeeded or failed.</summary>
    public Action<bool>? OnLoggedIn { get; set; }

    /// <summary>Raised when the player has signed in to another account of the cloud than before.</summary>
    public Action? OnAccountChanged { get; set; }
    public Action<bool>? OnLinked { get; set; }
    public Action? OnLoggedOut { get; set; }
    public Action<bool>? OnDeletedAccount { get; set; }

    /// <summary>Raised with the id of the player's account at each sign-in that finds it deleted.</summary>
    public Action<string>? OnFoundDeleted { get; set; }

    /// <summary>Raised with the result of <see cref="UserManager.UpdateProfile"/>, unless a callback receives it.</summary>
    public Action<bool>? OnUpdatedProfile { get; set; }
}
