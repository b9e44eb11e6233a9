namespace Trillium.Engine;

/// <summary>How a value is stored and merged, as declared by its <see cref="Stored{T}"/>.</summary>
/// <param name="FollowedKey">Key of the value that this one follows; null if there is none.</param>
public readonly record struct StorageRule(StorageScope Scope, string? FollowedKey = null);
