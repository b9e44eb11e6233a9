namespace Trillium.Tools;

/// <summary>Thrown if the arguments of a verb are wrong. The message is printed above the verb's usage.</summary>
sealed class UsageException(string message) : Exception(message);
