using System.Security.Cryptography;
using System.Text;

namespace Trillium.Cloud;

/// <summary>A key pair that identifies a device or user by its signatures.</summary>
public sealed class DeviceKey : IDisposable
{
    const int MaxFileAttempts = 20;
    /// <summary>In bytes.</summary>
    const int PublicKeyLength = 91;

    static readonly TimeSpan retryDelay = TimeSpan.FromSeconds(0.01);

    /// <summary>Lazy, because initializing the system's cryptography is slow.</summary>
    readonly Lazy<ECDsa> key;

    public DeviceKey() : this(CreateKey) { }

    DeviceKey(Func<ECDsa> createKey) => key = new(createKey);

    public string PublicKey => field ??= ExportPublicKey(key.Value);

    /// <summary>Store this where only the owner can read it.</summary>
    public string PrivateKey => ExportPrivateKey(key.Value);

    /// <summary>Returns null if the text is not a valid key.</summary>
    public static DeviceKey? FromPrivateKey(string privateKey) => ImportPrivateKey(privateKey) is { } key ? new(() => key) : null;

    static ECDsa CreateKey() => ECDsa.Create(ECCurve.NamedCurves.nistP256);

    static string ExportPublicKey(ECDsa key) => Convert.ToBase64String(key.ExportSubjectPublicKeyInfo());

    static string ExportPrivateKey(ECDsa key) => Convert.ToBase64String(key.ExportPkcs8PrivateKey());

    static ECDsa? ImportPrivateKey(string privateKey)
    {
        var key = ECDsa.Create();
        try
        {
            key.ImportPkcs8PrivateKey(Convert.FromBase64String(privateKey), out _);
            return key;
        }
        catch (Exception error) when (error is FormatException or CryptographicException)
        {
            key.Dispose();
            return null;
        }
    }

    /// <summary>Returns the key in a file, which is read on first use. If the file does not exist or is invalid, a new key is written to
    /// it.</summary>
    public static DeviceKey OpenOrCreate(string path) => new(() => LoadOrCreate(path));

    static ECDsa LoadOrCreate(string path)
    {
        for (var attempt = 1; ; attempt++)
        {
            try
            {
                return (File.Exists(path) ? ImportPrivateKey(File.ReadAllText(path)) : null) ?? CreateFile(path);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                // Another process may be creating the file. If it stays locked, use a temporary key.
                if (attempt == MaxFileAttempts) return CreateKey();
                Thread.Sleep(retryDelay);
            }
        }
    }

    /// <summary>Writes a new key to the file. If several processes start together, all use the first one's key.</summary>
    static ECDsa CreateFile(string path)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        var options = new FileStreamOptions { Mode = FileMode.OpenOrCreate, Access = FileAccess.ReadWrite, Share = FileShare.None };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using var file = new FileStream(path, options);
        if (ImportPrivateKey(new StreamReader(file).ReadToEnd()) is { } existingKey) return existingKey;
        var key = CreateKey();
        file.SetLength(0);
        file.Write(Encoding.ASCII.GetBytes(ExportPrivateKey(key)));
        return key;
    }

    public string Sign(string text) => Convert.ToBase64String(key.Value.SignData(Encoding.UTF8.GetBytes(text), HashAlgorithmName.SHA256));

    public static bool Verify(string publicKey, string text, string signature)
    {
        try
        {
            var encodedKey = Convert.FromBase64String(publicKey);
            if (encodedKey.Length != PublicKeyLength) return false;
            using var key = ECDsa.Create();
            key.ImportSubjectPublicKeyInfo(encodedKey, out _);
            // Accept only one encoding of a key: another one would count as another device.
            return publicKey == ExportPublicKey(key)
                && key.VerifyData(Encoding.UTF8.GetBytes(text), Convert.FromBase64String(signature), HashAlgorithmName.SHA256);
        }
        catch (Exception)
        {
            // Clients can send anything, so the exception varies.
            return false;
        }
    }

    /// <summary>Returns a short hash, for ids that do not reveal the text.</summary>
    public static string Hash(string text) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text)))[..24];

    public void Dispose()
    {
        if (key.IsValueCreated) key.Value.Dispose();
    }
}
