using System.Net.Security;
using System.Security.Cryptography.X509Certificates;
using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>Reads the current time from the response headers of a public website.</summary>
public sealed class WebTimeServer(string address) : ITimeServer
{
    static readonly HttpClient client = new(new HttpClientHandler
    {
        ServerCertificateCustomValidationCallback = (_, _, chain, errors) => IsGenuineCertificate(errors, chain),
    })
    {
        Timeout = TimeSpan.FromSeconds(4),
    };

    public void RequestTime(Action<DateTimeOffset?> callback)
    {
        var game = Game.Current;
        Task.Run(async () =>
        {
            var date = await FetchDate();
            game.Post(() => callback(date));
        });
    }

    /// <summary>Ignores the certificate's dates: if the device's clock is wrong, even a valid one can seem to have expired.</summary>
    internal static bool IsGenuineCertificate(SslPolicyErrors errors, X509Chain? chain) => errors == SslPolicyErrors.None
        || (errors == SslPolicyErrors.RemoteCertificateChainErrors && chain is { ChainStatus.Length: > 0 }
            && Array.TrueForAll(chain.ChainStatus, fault => fault.Status == X509ChainStatusFlags.NotTimeValid));

    async Task<DateTimeOffset?> FetchDate()
    {
        try
        {
            using var response = await client.GetAsync(address, HttpCompletionOption.ResponseHeadersRead);
            return response.Headers.Date;
        }
        catch (Exception error) when (error is HttpRequestException or OperationCanceledException)
        {
            return null;
        }
    }
}
