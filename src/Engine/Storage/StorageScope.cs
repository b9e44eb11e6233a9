namespace Trillium.Engine;

/// <summary>What becomes of a stored value when the player's progress is wiped or another account takes its place.</summary>
public enum Fate
{
    /// <summary>It stays on the device: switches, what was explained already.</summary>
    Device,
    /// <summary>It is wiped with the progress.</summary>
    Progress,
    /// <summary>It goes along with the player's account, and is wiped with the progress, too.</summary>
    Account,
    /// <summary>What is earned and spent: a number that goes along with the account, too.
    /// Where two devices change it at once, both changes count.</summary>
    Count,
    /// <summary>Pieces that were found, a bit for each, in numbers with commas between. They go along with the account, too.
    /// What either of two devices has found counts.</summary>
    Pieces,
}
