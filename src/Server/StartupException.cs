namespace Trillium.Server;

/// <summary>Why a server cannot start, in one line for whoever started it.</summary>
sealed class StartFault(string reason) : Exception(reason);
