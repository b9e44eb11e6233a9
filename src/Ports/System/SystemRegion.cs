namespace Trillium.Ports;

/// <summary>The country and the language that the computer is set to.</summary>
public static class SystemRegion
{
    /// <summary>Both as the system writes them, such as "pt_BR.UTF-8"; empty when it does not tell.</summary>
    public static string Locale { get; } = Environment.GetEnvironmentVariable("LC_ALL") is { Length: > 0 } all
        ? all : Environment.GetEnvironmentVariable("LANG") ?? "";

    /// <summary>The two letters of the country; empty when the system does not tell.</summary>
    public static string Code { get; } = Read(Locale);

    /// <summary>Reads it out of a locale such as "pt_BR.UTF-8".</summary>
    internal static string Read(string locale)
    {
        var parts = locale.Split('_', '.', '@');
        return parts.Length > 1 && parts[1].Length == 2 && parts[1].All(char.IsAsciiLetterUpper) ? parts[1] : "";
    }
}
