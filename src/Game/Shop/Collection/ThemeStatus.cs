namespace Trillium.Shop;

/// <summary>Status of a picture in the collection.</summary>
public enum ThemeStatus
{
    /// <summary>Pieces cannot be found yet.</summary>
    Lock,
    /// <summary>Pieces can be found in chests, and some are still missing.</summary>
    Progress,
    /// <summary>All pieces are collected, but the reward was not claimed yet.</summary>
    Complete,
    /// <summary>The picture's place can be selected as background.</summary>
    Collected,
}
