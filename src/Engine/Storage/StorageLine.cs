namespace Trillium.Engine;

/// <summary>A line of the save file: a stored value with its scope and key.</summary>
readonly record struct StorageLine(char ScopeLetter, string Key, string Text);
