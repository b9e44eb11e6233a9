namespace Trillium.Engine;

/// <summary>A stored value to be written.</summary>
readonly record struct StorageLine(char ScopeLetter, string Key, string Text);
