namespace Trillium.Social;

/// <summary>How a player signs in.</summary>
public enum SignInType
{
    /// <summary>Like a guest, but with a separate account. Only the test screen offers this.</summary>
    Anonymous,
    /// <summary>Identified by this device only.</summary>
    Guest,
    /// <summary>By e-mail, despite the name.</summary>
    Facebook,
    Apple,
    GameCenter,
    /// <summary>With a code from another device of the player.</summary>
    Device,
    /// <summary>With a passkey.</summary>
    OpenPass,
}
