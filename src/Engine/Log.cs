namespace Trillium.Engine;

public enum LogLevel { Info, Warning, Error }

/// <summary>One line for each thing worth knowing. Tests read the lines of their own thread through <see cref="Listen"/>.</summary>
public static class Log
{
    [ThreadStatic] static Action<LogLevel, string>? listener;

    /// <summary>Lines below this level are dropped.</summary>
    public static LogLevel Lowest { get; set; } = LogLevel.Info;

    public static void Info(string text) => Write(LogLevel.Info, text);
    public static void Warn(string text) => Write(LogLevel.Warning, text);
    public static void Error(string text) => Write(LogLevel.Error, text);

    /// <summary>Sends this thread's lines to <paramref name="heard"/> instead of the console until the answer is disposed.</summary>
    public static IDisposable Listen(Action<LogLevel, string> heard)
    {
        listener = heard;
        return new Listening();
    }

    static void Write(LogLevel level, string text)
    {
        if (listener is { } heard) heard(level, text);
        else if (level >= Lowest) Console.Error.WriteLine(level == LogLevel.Info ? text : $"{level}: {text}");
    }

    sealed class Listening : IDisposable
    {
        public void Dispose() => listener = null;
    }
}
