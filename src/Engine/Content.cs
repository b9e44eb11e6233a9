using System.Runtime.InteropServices;

namespace Trillium.Engine;

/// <summary>Finds and reads the game's assets.</summary>
public static class Content
{
    static readonly string startFolder = Path.Combine(AppContext.BaseDirectory, "assets"), defaultFolder = KeepOpen(startFolder);
    [ThreadStatic] static string? folder;

    /// <summary>The folder "assets" beside the program. Tests may set another one for their thread.</summary>
    public static string Folder { get => folder ?? defaultFolder; set => folder = value; }

    /// <summary>Reads texts/NAME.txt. Returns an empty string if that fails.</summary>
    public static string ReadText(string name) => Read($"texts/{name}.txt");

    /// <summary>Reads a text file in <see cref="Folder"/>. Returns an empty string if that fails.</summary>
    public static string Read(string file)
    {
        try
        {
            return File.ReadAllText(Path.Combine(Folder, file));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{file} cannot be read: {error.Message}");
            return "";
        }
    }

    /// <summary>Replaces the path from <see cref="KeepOpen"/>, which only this process can open, by the one that others can open.</summary>
    public static string RestorePath(string text) => text.Replace(defaultFolder, startFolder);

    /// <summary>On Linux, returns a path to the folder that stays valid if the player moves the game while it is open. Windows prevents
    /// that.</summary>
    internal static string KeepOpen(string path)
    {
        const int closeInChildProcesses = 0x80000;
        return OperatingSystem.IsLinux() && open(path, closeInChildProcesses) is >= 0 and var descriptor ? $"/proc/self/fd/{descriptor}" : path;
    }

    [DllImport("libc")]
    static extern int open([MarshalAs(UnmanagedType.LPUTF8Str)] string path, int flags);
}
