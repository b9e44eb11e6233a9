using System.Security.Cryptography;
using System.Text;

namespace Trillium.Engine;

/// <summary>The computer on which the game runs.</summary>
public static class Computer
{
    const string LinuxIdFile = "/etc/machine-id";

    /// <summary>Tells whether saved files come from another computer. Contains only a hash, because the ID of a Linux system is confidential.</summary>
    public static string Id { get; } = Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes($"Trillium {ReadName()}")))[..16];

    static string ReadName()
    {
        try
        {
            // Many Linux computers have the same name, such as "debian".
            if (File.Exists(LinuxIdFile)) return File.ReadAllText(LinuxIdFile).Trim();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warn($"{LinuxIdFile} cannot be read: {error.Message}");
        }
        return Environment.MachineName;
    }
}
