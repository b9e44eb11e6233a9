namespace Trillium.Server;

/// <summary>The reason why the server cannot start.</summary>
sealed class StartupException(string message) : Exception(message);
