using System.Runtime.InteropServices;

namespace Trillium.Ports;

/// <summary>The country and the language that the computer is set to.</summary>
public static class SystemRegion
{
    /// <summary>Both as the system writes them, such as "pt_BR.UTF-8" or "pt-BR"; empty when it does not tell.</summary>
    public static string Locale { get; } = Find();

    /// <summary>The two letters of the country; empty when the system does not tell.</summary>
    public static string Code { get; } = Read(Locale);

    /// <summary>Reads it out of a locale such as "pt_BR.UTF-8" or "sr-Latn-RS".</summary>
    internal static string Read(string locale) =>
        locale.Split('_', '-', '.', '@').Skip(1).FirstOrDefault(part => part.Length == 2 && part.All(char.IsAsciiLetterUpper)) ?? "";

    static string Find()
    {
        if (OperatingSystem.IsWindows())
        {
            var name = new char[85];
            return new(name, 0, Math.Max(0, GetUserDefaultLocaleName(name, name.Length) - 1));
        }
        return Environment.GetEnvironmentVariable("LC_ALL") is { Length: > 0 } all ? all : Environment.GetEnvironmentVariable("LANG") ?? "";
    }

    /// <summary>Answers how many characters it has written, with a zero at the end.</summary>
    [DllImport("kernel32", CharSet = CharSet.Unicode)]
    static extern int GetUserDefaultLocaleName([Out] char[] name, int length);
}
