namespace Trillium.Engine;

/// <summary>One line for each thing worth knowing. Tests read the lines of their own thread through <see cref="Listen"/>.</summary>
public static class Log
{
    [ThreadStatic] static Listening? listener;

    /// <summary>Lines below this level are dropped.</summary>
    public static LogLevel Lowest { get; set; } = LogLevel.Info;

    /// <summary>Also keeps what is written to the console. Null for nowhere.</summary>
    public static LogFile? File { get; set; }

    public static void Info(string text) => Write(LogLevel.Info, text);
    public static void Warn(string text) => Write(LogLevel.Warning, text);
    public static void Error(string text) => Write(LogLevel.Error, text);

    /// <summary>Sends this thread's lines from a level upward to <paramref name="heard"/> instead of the console,
    /// until the answer is disposed.</summary>
    public static IDisposable Listen(Action<string> heard, LogLevel lowest = LogLevel.Info) => listener = new(heard, lowest);

    static void Write(LogLevel level, string text)
    {
        if (listener is not null)
        {
            listener.Hear(level, text);
            return;
        }
        if (level < Lowest) return;
        var line = level == LogLevel.Info ? text : $"{level}: {text}";
        try
        {
            Console.Error.WriteLine(line);
        }
        catch (IOException)
        {
            // The terminal was closed, and the game plays on.
        }
        File?.Write(line);
    }

    sealed class Listening(Action<string> heard, LogLevel lowest) : IDisposable
    {
        public void Hear(LogLevel level, string text)
        {
            if (level >= lowest) heard(text);
        }

        public void Dispose() => listener = null;
    }
}
