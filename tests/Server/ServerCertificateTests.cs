using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Server;

namespace Trillium.Tests;

public sealed class ServerCertificateTests : IDisposable
{
    readonly TemporaryFolder folder = new();
    readonly X509Certificate2 root, intermediate;

    public ServerCertificateTests()
    {
        root = CreateCertificate("Root", issuer: null, DateTimeOffset.UtcNow.AddYears(2));
        intermediate = CreateCertificate("Intermediate", root, DateTimeOffset.UtcNow.AddYears(1));
    }

    public void Dispose()
    {
        folder.Dispose();
        root.Dispose();
        intermediate.Dispose();
    }

    [Fact]
    public async Task Renewed_certificate_is_sent_with_its_chain_and_an_expired_one_is_logged()
    {
        var (clock, log) = (new ManualClock { UtcNow = DateTime.UtcNow }, new List<string>());
        SaveCertificate("first", DateTimeOffset.UtcNow.AddDays(10));
        var certificate = new ServerCertificate(folder.GetPath("server.pem"), folder.GetPath("server.pem"), clock);
        await using var server = new CloudServer(new(new SqliteDatabase(), time: clock, log: log.Add), IPAddress.Loopback, port: 0, certificate);
        await server.Start();
        Assert.Equal("CN=first", await GetVerifiedName(server));
        Assert.Equal("first", new Uri(server.Address).Host);

        // When a client connects, the server checks whether the file has changed, but at most once a minute.
        SaveCertificate("second", DateTimeOffset.UtcNow.AddDays(20));
        clock.Advance(TimeSpan.FromMinutes(1));
        Assert.Equal("CN=second", await GetVerifiedName(server));

        // While somebody copies the file it is incomplete, and the server keeps the previous certificate.
        File.WriteAllText(folder.GetPath("server.pem"), "-----BEGIN");
        clock.Advance(TimeSpan.FromMinutes(1));
        Assert.Equal("CN=second", await GetVerifiedName(server));
        Assert.DoesNotContain(log, line => line.Contains("players cannot connect", StringComparison.Ordinal));

        clock.Advance(TimeSpan.FromDays(20));
        await GetVerifiedName(server);
        Assert.Contains(log, line => line.Contains("server.pem expired", StringComparison.Ordinal));
    }

    [Fact]
    public void Renewed_certificate_without_the_intermediate_ones_is_logged()
    {
        var (clock, log) = (new ManualClock { UtcNow = DateTime.UtcNow }, new List<string>());
        SaveCertificate("first", DateTimeOffset.UtcNow.AddDays(10));
        var certificate = new ServerCertificate(folder.GetPath("server.pem"), folder.GetPath("server.pem"), clock);
        SaveCertificate("second", DateTimeOffset.UtcNow.AddDays(20));
        File.WriteAllText(folder.GetPath("server.pem"),
            File.ReadAllText(folder.GetPath("server.pem")).Replace(intermediate.ExportCertificatePem(), "", StringComparison.Ordinal));
        certificate.GetCurrent(new(clock, log.Add));
        Assert.Contains("no longer contains the intermediate certificates", log[^1], StringComparison.Ordinal);
    }

    [Fact]
    public void Missing_key_and_one_with_a_password_are_explained()
    {
        var path = folder.GetPath("server.pem");
        File.WriteAllText(path, root.ExportCertificatePem());
        Assert.Contains("name it with --key", Assert.Throws<CryptographicException>(() => new ServerCertificate(path, path)).Message);
        using var key = ECDsa.Create();
        File.AppendAllText(path, "\n" + key.ExportEncryptedPkcs8PrivateKeyPem("secret", new(PbeEncryptionAlgorithm.Aes256Cbc, HashAlgorithmName.SHA256, 1)));
        Assert.Contains("password", Assert.Throws<CryptographicException>(() => new ServerCertificate(path, path)).Message);
    }

    [Fact]
    public async Task Clients_get_no_http_2()
    {
        SaveCertificate("first", DateTimeOffset.UtcNow.AddDays(10));
        var certificate = new ServerCertificate(folder.GetPath("server.pem"), folder.GetPath("server.pem"));
        await using var server = new CloudServer(new(new SqliteDatabase()), IPAddress.Loopback, port: 0, certificate);
        await server.Start();
        using var handler = new SocketsHttpHandler { SslOptions = { RemoteCertificateValidationCallback = (_, _, _, _) => true } };
        using var client = new HttpClient(handler) { DefaultRequestVersion = HttpVersion.Version20 };
        using var response = await client.GetAsync($"https://127.0.0.1:{new Uri(server.Address).Port}/health");
        Assert.Equal(HttpVersion.Version11, response.Version);
    }

    [Fact]
    public async Task Player_who_omits_https_is_asked_about_it()
    {
        SaveCertificate("first", DateTimeOffset.UtcNow.AddDays(10));
        var certificate = new ServerCertificate(folder.GetPath("server.pem"), folder.GetPath("server.pem"));
        await using var server = new CloudServer(new(new SqliteDatabase()), IPAddress.Loopback, port: 0, certificate);
        await server.Start();
        var reason = new TaskCompletionSource<string>();
        using var connection = new SocketConnection($"http://127.0.0.1:{new Uri(server.Address).Port}", _ => { }, text => reason.TrySetResult(text));
        Assert.Contains("https://", await reason.Task.WaitAsync(TimeSpan.FromSeconds(20)));
    }

    /// <summary>Connects as a player whose system trusts only the root certificate, and returns the name in the server's certificate.</summary>
    async Task<string> GetVerifiedName(CloudServer server)
    {
        using var client = new TcpClient("127.0.0.1", new Uri(server.Address).Port);
        await using var stream = new SslStream(client.GetStream(), leaveInnerStreamOpen: false, (_, certificate, receivedChain, _) =>
        {
            using var chain = new X509Chain();
            chain.ChainPolicy.TrustMode = X509ChainTrustMode.CustomRootTrust;
            chain.ChainPolicy.CustomTrustStore.Add(root);
            chain.ChainPolicy.RevocationMode = X509RevocationMode.NoCheck;
            chain.ChainPolicy.ExtraStore.AddRange(receivedChain!.ChainPolicy.ExtraStore);
            return chain.Build((X509Certificate2)certificate!);
        });
        await stream.AuthenticateAsClientAsync("localhost");
        return stream.RemoteCertificate!.Subject;
    }

    /// <summary>Writes a new certificate, the intermediate certificate and the private key to one file.</summary>
    void SaveCertificate(string name, DateTimeOffset expiry)
    {
        using var certificate = CreateCertificate(name, intermediate, expiry);
        File.WriteAllText(folder.GetPath("server.pem"), string.Join('\n', certificate.ExportCertificatePem(), intermediate.ExportCertificatePem(),
            certificate.GetECDsaPrivateKey()!.ExportPkcs8PrivateKeyPem()));
    }

    static X509Certificate2 CreateCertificate(string name, X509Certificate2? issuer, DateTimeOffset expiry)
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var request = new CertificateRequest($"CN={name}", key, HashAlgorithmName.SHA256);
        var isAuthority = issuer is null || issuer.Subject == "CN=Root";
        request.CertificateExtensions.Add(new X509BasicConstraintsExtension(isAuthority, false, 0, critical: true));
        var start = DateTimeOffset.UtcNow.AddDays(-1);
        if (issuer is null) return request.CreateSelfSigned(start, expiry);
        using var certificate = request.Create(issuer, start, expiry, RandomNumberGenerator.GetBytes(8));
        return certificate.CopyWithPrivateKey(key);
    }
}
