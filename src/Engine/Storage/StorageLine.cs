namespace Trillium.Engine;

/// <summary>A line of the save file: a stored value with its scope, its key and the key that it follows.</summary>
readonly record struct StorageLine(char ScopeLetter, string Key, string Text, string? FollowedKey);
