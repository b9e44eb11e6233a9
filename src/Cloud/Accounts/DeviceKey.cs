using System.Security.Cryptography;
using System.Text;

namespace Trillium.Cloud;

/// <summary>Proves who speaks without telling a secret: what is asked gets signed, and anybody can check that by the public half.</summary>
public sealed class DeviceKey : IDisposable
{
    readonly ECDsa key;

    public DeviceKey() : this(ECDsa.Create(ECCurve.NamedCurves.nistP256)) { }

    DeviceKey(ECDsa key)
    {
        this.key = key;
        Public = Convert.ToBase64String(key.ExportSubjectPublicKeyInfo());
    }

    public string Public { get; }

    /// <summary>Both halves; to be kept where only its owner can read.</summary>
    public string Secret => Convert.ToBase64String(key.ExportPkcs8PrivateKey());

    /// <summary>Null when the text is no key.</summary>
    public static DeviceKey? Read(string secret)
    {
        var key = ECDsa.Create();
        try
        {
            key.ImportPkcs8PrivateKey(Convert.FromBase64String(secret), out _);
            return new(key);
        }
        catch (Exception error) when (error is FormatException or CryptographicException)
        {
            key.Dispose();
            return null;
        }
    }

    /// <summary>The key that is kept in this file; a new one where there is none.</summary>
    public static DeviceKey Open(string path)
    {
        if (File.Exists(path) && Read(File.ReadAllText(path)) is { } known) return known;
        var key = new DeviceKey();
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        var fresh = path + ".new";
        File.Delete(fresh);
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using (var writer = new StreamWriter(fresh, options)) writer.Write(key.Secret);
        File.Move(fresh, path, overwrite: true);
        return key;
    }

    public string Sign(string text) => Convert.ToBase64String(key.SignData(Encoding.UTF8.GetBytes(text), HashAlgorithmName.SHA256));

    public static bool IsSigned(string publicKey, string text, string signature)
    {
        try
        {
            using var key = ECDsa.Create();
            key.ImportSubjectPublicKeyInfo(Convert.FromBase64String(publicKey), out _);
            return key.KeySize == 256 && key.VerifyData(Encoding.UTF8.GetBytes(text), Convert.FromBase64String(signature), HashAlgorithmName.SHA256);
        }
        catch (Exception error) when (error is FormatException or CryptographicException)
        {
            return false;
        }
    }

    /// <summary>A short name that always comes out the same and tells nothing of what it was made of.</summary>
    public static string NameOf(string text) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text)))[..24];

    public void Dispose() => key.Dispose();
}
