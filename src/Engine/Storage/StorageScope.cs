namespace Trillium.Engine;

/// <summary>Whether a stored value belongs to the device, to the progress or to the account, and how two devices merge it.</summary>
public enum StorageScope
{
    /// <summary>Stays on the device, such as its settings.</summary>
    Device,
    /// <summary>Stays on the device, and is deleted with the progress.</summary>
    LocalProgress,
    /// <summary>Synchronized with the account, and deleted with the progress.</summary>
    Account,
    /// <summary>Like <see cref="Account"/>, for amounts that are earned and spent. Changes made on two devices are usually added up.</summary>
    Count,
    /// <summary>Like <see cref="Account"/>, for collected pieces: one bit each, in comma-separated numbers. The pieces of all devices are
    /// combined.</summary>
    Pieces,
}
