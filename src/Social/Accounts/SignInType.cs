namespace Trillium.Social;

/// <summary>How a player proves who they are.</summary>
public enum SignInType
{
    Anonymous,
    /// <summary>By this device.</summary>
    Guest,
    Facebook,
    Apple,
    GameCenter,
    /// <summary>By a code that another of the player's devices shows.</summary>
    Device,
    /// <summary>By an identity provider, whose people have accounts of their own name.</summary>
    OpenPass,
}
