namespace Trillium.Kit;

/// <summary>Why a page that lives from other players has nothing to show yet.</summary>
public enum Situation
{
    /// <summary>A higher level opens it.</summary>
    Locked,
    Offline,
    /// <summary>The cloud is older than the game.</summary>
    Outdated,
    /// <summary>Somebody is asked, and will answer soon.</summary>
    Waiting,
    /// <summary>The player has not chosen a name yet.</summary>
    Unnamed,
    Empty,
    Failed,
}
