namespace Trillium.Server;

/// <summary>The reason why the server cannot start, on one line.</summary>
sealed class StartupException(string message) : Exception(message);
