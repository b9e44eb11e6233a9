using System.Net.Security;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Trillium.Ports;

namespace Trillium.Tests;

public sealed class WebTimeServerTests
{
    static readonly DateTimeOffset now = DateTimeOffset.UtcNow;

    [Theory]
    [InlineData(0, true, true)]
    [InlineData(30, true, true)]
    [InlineData(-30, true, true)]
    [InlineData(0, false, false)]
    [InlineData(30, false, false)]
    public void Certificate_is_accepted_despite_wrong_dates_but_not_with_another_error(int validityOffsetDays, bool isRootTrusted, bool isGenuine)
    {
        using var rootKey = RSA.Create(2048);
        using var root = CreateCertificateRequest(rootKey, "CN=root", isAuthority: true).CreateSelfSigned(now.AddYears(-1), now.AddYears(1));
        using var siteKey = RSA.Create(2048);
        using var site = CreateCertificateRequest(siteKey, "CN=site", isAuthority: false)
            .Create(root, now.AddDays(validityOffsetDays - 1), now.AddDays(validityOffsetDays + 1), [1]);
        using var chain = new X509Chain();
        chain.ChainPolicy.RevocationMode = X509RevocationMode.NoCheck;
        chain.ChainPolicy.TrustMode = X509ChainTrustMode.CustomRootTrust;
        if (isRootTrusted) chain.ChainPolicy.CustomTrustStore.Add(root);
        var errors = chain.Build(site) ? SslPolicyErrors.None : SslPolicyErrors.RemoteCertificateChainErrors;
        Assert.Equal(isGenuine, WebTimeServer.IsGenuineCertificate(errors, chain));
        Assert.False(WebTimeServer.IsGenuineCertificate(errors | SslPolicyErrors.RemoteCertificateNameMismatch, chain));
    }

    static CertificateRequest CreateCertificateRequest(RSA key, string name, bool isAuthority) =>
        new(name, key, HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1)
        {
            CertificateExtensions = { new X509BasicConstraintsExtension(isAuthority, false, 0, critical: true) },
        };
}
