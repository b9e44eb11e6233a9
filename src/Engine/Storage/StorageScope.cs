namespace Trillium.Engine;

/// <summary>Whether a stored value belongs to the device, to the progress or to the account, and how two devices merge it.</summary>
public enum StorageScope
{
    /// <summary>Stays on the device: settings, tutorials already seen.</summary>
    Device,
    /// <summary>Deleted with the progress.</summary>
    Progress,
    /// <summary>Synchronised with the account, and deleted with the progress.</summary>
    Account,
    /// <summary>Like <see cref="Account"/>, for numbers that are earned and spent. If two devices change one at the same time, both changes are
    /// added.</summary>
    Count,
    /// <summary>Like <see cref="Account"/>, for collected pieces: one bit each, in numbers separated by commas. Pieces found on either device
    /// count.</summary>
    Pieces,
}
