namespace Trillium.Social;

/// <summary>How a player signs in.</summary>
public enum SignInType
{
    Anonymous,
    /// <summary>With nothing but this device.</summary>
    Guest,
    Facebook,
    Apple,
    GameCenter,
    /// <summary>With a code from another device of the player.</summary>
    Device,
    /// <summary>With an identity provider whose users always get the same account id.</summary>
    OpenPass,
}
