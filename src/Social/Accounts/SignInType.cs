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
}
