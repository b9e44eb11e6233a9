namespace Trillium.Shop;

/// <summary>How far a player has come with a picture.</summary>
public enum ThemeStatus
{
    /// <summary>The player's level does not open it yet.</summary>
    Lock,
    Progress,
    /// <summary>All pieces lie in their places; its reward waits.</summary>
    Complete,
    /// <summary>The reward was claimed: the place can be chosen.</summary>
    Collected,
}
