using System.Net.Security;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Trillium.Cloud;

namespace Trillium.Server;

/// <summary>The server's TLS certificate with its chain. A renewed file is loaded without a restart.</summary>
public sealed class ServerCertificate
{
    static readonly TimeSpan checkInterval = TimeSpan.FromMinutes(1);

    readonly string certificatePath, keyPath;
    readonly TimeProvider time;
    readonly Lock checkLock = new();
    SslStreamCertificateContext current;
    /// <summary>The text of both files when they were last loaded.</summary>
    (string Certificates, string Key) pem;
    DateTimeOffset lastCheck;

    /// <param name="certificatePath">A PEM file that begins with the server's certificate. Intermediate certificates follow.</param>
    /// <param name="keyPath">A PEM file with the private key; may be the same file.</param>
    public ServerCertificate(string certificatePath, string keyPath, TimeProvider? time = null)
    {
        (this.certificatePath, this.keyPath, this.time) = (certificatePath, keyPath, time ?? TimeProvider.System);
        pem = Read();
        current = Load(pem);
    }

    public string DnsName => current.TargetCertificate.GetNameInfo(X509NameType.DnsName, forIssuer: false);

    /// <summary>Returns the certificate for a new connection. Looks for a renewed file at most once a minute.</summary>
    public SslStreamCertificateContext GetCurrent(CloudLog log)
    {
        lock (checkLock)
        {
            if (time.IsRecent(lastCheck, checkInterval)) return current;
            lastCheck = time.GetUtcNow();
            try
            {
                if (Read() is var renewed && renewed != pem)
                {
                    var previous = current;
                    current = Load(renewed);
                    pem = renewed;
                    log.Write($"Loaded the renewed certificate {certificatePath}, valid until {current.TargetCertificate.NotAfter:yyyy-MM-dd}");
                    if (previous.IntermediateCertificates.Count > 0 && current.IntermediateCertificates.Count == 0)
                        log.Write($"{certificatePath} no longer contains the intermediate certificates, so players cannot connect: add them");
                }
            }
            catch (Exception error) when (error is CryptographicException or ArgumentException or IOException
                or UnauthorizedAccessException)
            {
                // The key's file may be renewed a moment after the certificate's. The next check tries again.
                log.WriteError($"Cannot load the renewed certificate {certificatePath}, using the previous one: {error.Message}");
            }
            var expiry = current.TargetCertificate.NotAfter;
            if (time.GetUtcNow() > expiry)
                log.WriteError($"The certificate {certificatePath} expired on {expiry:yyyy-MM-dd}"
                    + ", so players cannot connect: renew it, or restart the server if that is done");
            return current;
        }
    }

    (string Certificates, string Key) Read() => (File.ReadAllText(certificatePath), File.ReadAllText(keyPath));

    SslStreamCertificateContext Load((string Certificates, string Key) pem)
    {
        if (!pem.Key.Contains("PRIVATE KEY", StringComparison.Ordinal))
            throw new CryptographicException($"{keyPath} contains no private key (PEM). If the key is in another file, name it with --key");
        if (pem.Key.Contains("ENCRYPTED", StringComparison.Ordinal))
            throw new CryptographicException($"The key in {keyPath} needs a password. Save it without one: openssl pkey -in {keyPath} -out NEW_FILE");
        using var certificate = X509Certificate2.CreateFromPem(pem.Certificates, pem.Key);
        var chain = new X509Certificate2Collection();
        chain.ImportFromPem(pem.Certificates);
        // On Windows, TLS cannot use a key that was loaded from PEM, so convert it to PKCS #12.
        var convertedCertificate = X509CertificateLoader.LoadPkcs12(certificate.Export(X509ContentType.Pkcs12), null);
        return SslStreamCertificateContext.Create(convertedCertificate, chain, offline: true);
    }
}
