using System.ComponentModel;
using System.Diagnostics;

namespace Trillium.Engine;

/// <summary>Recognizes that the open window belongs to another copy of the program, such as an older version in another folder.</summary>
public static class OtherCopy
{
    /// <summary>Returns whether other processes run a program with the name of <paramref name="program"/>, but none runs this very file. Ignores
    /// processes that this user may not inspect.</summary>
    public static bool IsRunning(string program)
    {
        var runningPrograms = Process.GetProcessesByName(Path.GetFileNameWithoutExtension(program))
            .Where(process => process.Id != Environment.ProcessId).Select(GetPath).OfType<string>().ToList();
        return runningPrograms.Count > 0 && !runningPrograms.Contains(program, StringComparer.OrdinalIgnoreCase);
    }

    static string? GetPath(Process process)
    {
        try
        {
            return process.MainModule?.FileName;
        }
        catch (Exception error) when (error is Win32Exception or InvalidOperationException)
        {
            return null;
        }
    }
}
