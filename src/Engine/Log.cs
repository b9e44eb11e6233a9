namespace Trillium.Engine;

/// <summary>Writes to the console and to a file.</summary>
public static class Log
{
    [ThreadStatic] static LineCapture? capture;

    /// <summary>Lines below this level are not written.</summary>
    public static LogLevel MinLevel { get; set; } = LogLevel.Info;

    /// <summary>Receives the same lines as the console, if not null.</summary>
    public static LogFile? File { get; set; }

    public static void Info(string text) => Write(LogLevel.Info, text);
    /// <summary>Logs normal operation for whoever helps players. <see cref="Info"/> is for developers.</summary>
    public static void Notice(string text) => Write(LogLevel.Notice, text);
    public static void Warn(string text) => Write(LogLevel.Warning, text);
    public static void Error(string text) => Write(LogLevel.Error, text);

    /// <summary>Passes this thread's lines to <paramref name="onLine"/> instead of writing them, until the result is disposed.</summary>
    public static IDisposable Capture(Action<string> onLine, LogLevel minLevel = LogLevel.Info) => capture = new(onLine, minLevel);

    static void Write(LogLevel level, string text)
    {
        text = Content.RestorePath(text);
        if (capture is not null)
        {
            capture.Write(level, text);
            return;
        }
        if (level < MinLevel) return;
        var line = level < LogLevel.Warning ? text : $"{level}: {text}";
        try
        {
            Console.Error.WriteLine(line);
        }
        catch (IOException)
        {
            // The terminal was closed. The game continues.
        }
        File?.Write(line);
    }

    sealed class LineCapture(Action<string> onLine, LogLevel minLevel) : IDisposable
    {
        public void Write(LogLevel level, string text)
        {
            if (level >= minLevel) onLine(text);
        }

        public void Dispose() => capture = null;
    }
}
