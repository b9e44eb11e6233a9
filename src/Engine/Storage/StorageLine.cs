namespace Trillium.Engine;

/// <summary>One stored value on its way to the disk.</summary>
/// <param name="Mark">Tells its fate.</param>
readonly record struct StorageLine(char Mark, string Key, string Text);
