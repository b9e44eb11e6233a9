using System.Security.Cryptography;
using System.Text;

namespace Trillium.Cloud;

/// <summary>Proves who speaks without telling a secret: what is asked gets signed, and anybody can check that by the public half.</summary>
public sealed class DeviceKey : IDisposable
{
    const int MostTries = 20;

    static readonly TimeSpan pause = TimeSpan.FromSeconds(0.01);

    /// <summary>Made when it is first needed: the system's cryptography takes longer to wake than a frame may last.</summary>
    readonly Lazy<ECDsa> key;

    public DeviceKey() : this(Make) { }

    DeviceKey(Func<ECDsa> make) => key = new(make);

    public string Public => field ??= Write(key.Value);

    /// <summary>Both halves; to be kept where only its owner can read.</summary>
    public string Secret => Export(key.Value);

    /// <summary>Null when the text is no key.</summary>
    public static DeviceKey? Read(string secret) => Import(secret) is { } key ? new(() => key) : null;

    static ECDsa Make() => ECDsa.Create(ECCurve.NamedCurves.nistP256);

    static string Write(ECDsa key) => Convert.ToBase64String(key.ExportSubjectPublicKeyInfo());

    static string Export(ECDsa key) => Convert.ToBase64String(key.ExportPkcs8PrivateKey());

    static ECDsa? Import(string secret)
    {
        var key = ECDsa.Create();
        try
        {
            key.ImportPkcs8PrivateKey(Convert.FromBase64String(secret), out _);
            return key;
        }
        catch (Exception error) when (error is FormatException or CryptographicException)
        {
            key.Dispose();
            return null;
        }
    }

    /// <summary>The key that is kept in this file; a new one where there is none.</summary>
    public static DeviceKey Open(string path) => new(() => Load(path));

    static ECDsa Load(string path)
    {
        for (var tries = 1; ; tries++)
        {
            try
            {
                return (File.Exists(path) ? Import(File.ReadAllText(path)) : null) ?? Begin(path);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                // Another game may begin just now. If it is not that, a new one has to do for as long as this game lasts.
                if (tries == MostTries) return Make();
                Thread.Sleep(pause);
            }
        }
    }

    /// <summary>For the eyes of this system's user alone. Of several games that begin together the first one's key holds for all.</summary>
    static ECDsa Begin(string path)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        var options = new FileStreamOptions { Mode = FileMode.OpenOrCreate, Access = FileAccess.ReadWrite, Share = FileShare.None };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using var file = new FileStream(path, options);
        if (Import(new StreamReader(file).ReadToEnd()) is { } known) return known;
        var key = Make();
        file.SetLength(0);
        file.Write(Encoding.ASCII.GetBytes(Export(key)));
        return key;
    }

    public string Sign(string text) => Convert.ToBase64String(key.Value.SignData(Encoding.UTF8.GetBytes(text), HashAlgorithmName.SHA256));

    public static bool IsSigned(string publicKey, string text, string signature)
    {
        try
        {
            using var key = ECDsa.Create();
            key.ImportSubjectPublicKeyInfo(Convert.FromBase64String(publicKey), out _);
            // Written in any other way it would be another device, and whatever stands behind it would be kept, too.
            return publicKey == Write(key)
                && key.VerifyData(Encoding.UTF8.GetBytes(text), Convert.FromBase64String(signature), HashAlgorithmName.SHA256);
        }
        catch (Exception)
        {
            // Whatever is wrong with a stranger's key, it proves nothing.
            return false;
        }
    }

    /// <summary>A short name that always comes out the same and tells nothing of what it was made of.</summary>
    public static string NameOf(string text) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text)))[..24];

    public void Dispose()
    {
        if (key.IsValueCreated) key.Value.Dispose();
    }
}
