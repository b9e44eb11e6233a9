using System.Runtime.InteropServices;

namespace Trillium.Ports;

/// <summary>The country and language settings of the system.</summary>
public static class SystemRegion
{
    /// <summary>The system's locale, such as "pt_BR.UTF-8" or "pt-BR"; empty if unknown.</summary>
    public static string Locale { get; } = FindLocale();

    /// <summary>Two-letter country code; empty if unknown.</summary>
    public static string Code { get; } = ParseCountry(Locale);

    /// <summary>Returns the country code in a locale such as "pt_BR.UTF-8" or "sr-Latn-RS".</summary>
    internal static string ParseCountry(string locale) =>
        locale.Split('_', '-', '.', '@').Skip(1).FirstOrDefault(part => part.Length == 2 && part.All(char.IsAsciiLetterUpper)) ?? "";

    static string FindLocale()
    {
        if (OperatingSystem.IsWindows())
        {
            var buffer = new char[85];
            return new(buffer, 0, Math.Max(0, GetUserDefaultLocaleName(buffer, buffer.Length) - 1));
        }
        return Environment.GetEnvironmentVariable("LC_ALL") is { Length: > 0 } locale ? locale : Environment.GetEnvironmentVariable("LANG") ?? "";
    }

    /// <summary>Returns the number of characters written, including the terminating zero.</summary>
    [DllImport("kernel32", CharSet = CharSet.Unicode)]
    static extern int GetUserDefaultLocaleName([Out] char[] name, int length);
}
