using Trillium.Engine;

namespace Trillium.Social;

/// <summary>What the social services have to say. Errors are usually written; how things go on, only for those who look for a fault.</summary>
public sealed class Logger
{
    public static Logger I => Game.Current.Get(() => new Logger());

    public bool EnableInfoLog { get; set; }
    public bool EnableErrorLog { get; set; } = true;

    public static void Log(string message)
    {
        if (I.EnableInfoLog) Engine.Log.Info(message);
    }

    public static void LogError(string message)
    {
        if (I.EnableErrorLog) Engine.Log.Error(message);
    }
}
