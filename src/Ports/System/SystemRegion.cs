namespace Trillium.Ports;

/// <summary>The country that the computer is set to.</summary>
public static class SystemRegion
{
    /// <summary>Its two letters; empty when the system does not tell.</summary>
    public static string Code { get; } = Read(Environment.GetEnvironmentVariable("LC_ALL") is { Length: > 0 } all
        ? all : Environment.GetEnvironmentVariable("LANG") ?? "");

    /// <summary>Reads it out of a locale such as "pt_BR.UTF-8".</summary>
    internal static string Read(string locale)
    {
        var parts = locale.Split('_', '.', '@');
        return parts.Length > 1 && parts[1].Length == 2 && parts[1].All(char.IsAsciiLetterUpper) ? parts[1] : "";
    }
}
