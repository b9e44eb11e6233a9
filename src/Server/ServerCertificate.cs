using System.Net.Security;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Trillium.Cloud;

namespace Trillium.Server;

/// <summary>The server's TLS certificate with its chain. A renewed file is loaded without a restart.</summary>
public sealed class ServerCertificate
{
    static readonly TimeSpan checkInterval = TimeSpan.FromMinutes(1);

    readonly string file, keyFile;
    readonly TimeProvider time;
    readonly Lock checkLock = new();
    SslStreamCertificateContext current;
    /// <summary>The text of both files when they were last loaded.</summary>
    (string Certificates, string Key) pem;
    DateTimeOffset nextCheck;

    /// <param name="file">A PEM file that begins with the server's certificate. Intermediate certificates follow.</param>
    /// <param name="keyFile">A PEM file with the private key; may be the same file.</param>
    public ServerCertificate(string file, string keyFile, TimeProvider? time = null)
    {
        (this.file, this.keyFile, this.time) = (file, keyFile, time ?? TimeProvider.System);
        pem = Read();
        current = Load(pem);
    }

    public string DnsName => current.TargetCertificate.GetNameInfo(X509NameType.DnsName, forIssuer: false);

    /// <summary>Returns the certificate for a new connection. Looks for a renewed file at most once a minute.</summary>
    public SslStreamCertificateContext GetCurrent(CloudLog log)
    {
        lock (checkLock)
        {
            if (time.GetUtcNow() < nextCheck) return current;
            nextCheck = time.GetUtcNow() + checkInterval;
            try
            {
                if (Read() is var renewed && renewed != pem)
                {
                    current = Load(renewed);
                    pem = renewed;
                    log.Write($"Loaded the renewed certificate {file}, valid until {current.TargetCertificate.NotAfter:yyyy-MM-dd}");
                }
            }
            catch (Exception error) when (error is CryptographicException or ArgumentException or IOException
                or UnauthorizedAccessException)
            {
                // The key's file may be renewed a moment after the certificate's. The next check tries again.
                log.WriteError($"Cannot load the renewed certificate {file}, using the previous one: {error.Message}");
            }
            var expiry = current.TargetCertificate.NotAfter;
            if (time.GetUtcNow() > expiry)
                log.WriteError($"The certificate {file} expired on {expiry:yyyy-MM-dd}, so players cannot connect: renew it");
            return current;
        }
    }

    (string Certificates, string Key) Read() => (File.ReadAllText(file), File.ReadAllText(keyFile));

    static SslStreamCertificateContext Load((string Certificates, string Key) pem)
    {
        using var certificate = X509Certificate2.CreateFromPem(pem.Certificates, pem.Key);
        var chain = new X509Certificate2Collection();
        chain.ImportFromPem(pem.Certificates);
        // On Windows, TLS cannot use a key that was loaded from PEM, so convert it to PKCS #12.
        var withKey = X509CertificateLoader.LoadPkcs12(certificate.Export(X509ContentType.Pkcs12), null);
        return SslStreamCertificateContext.Create(withKey, chain, offline: true);
    }
}
