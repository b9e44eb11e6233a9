using System.Net.Http.Headers;
using System.Text;
using Trillium.Engine;

namespace Trillium.Ports;

public sealed class SystemWebClient : IWebClient
{
    static readonly HttpClient client = new() { Timeout = TimeSpan.FromSeconds(10) };

    public void Get(string address, Action<string?> callback) => Send(HttpMethod.Get, address, null, null, callback);

    public void Post(string address, string json, string bearerToken, Action<string?> callback) =>
        Send(HttpMethod.Post, address, new StringContent(json, Encoding.UTF8, "application/json"), new("Bearer", bearerToken), callback);

    static void Send(HttpMethod method, string address, HttpContent? content, AuthenticationHeaderValue? credential, Action<string?> callback)
    {
        var game = Game.Current;
        // Reject unencrypted connections to other machines: the address may contain a key, which others could read.
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri is not ({ Scheme: "https" } or { Scheme: "http", IsLoopback: true }))
        {
            Callback.Post(callback, null);
            return;
        }
        Task.Run(async () =>
        {
            var text = await Fetch(new(method, uri) { Content = content, Headers = { Authorization = credential } });
            game.Post(() => callback(text));
        });
    }

    static async Task<string?> Fetch(HttpRequestMessage request)
    {
        try
        {
            using var response = await client.SendAsync(request);
            return response.IsSuccessStatusCode ? await response.Content.ReadAsStringAsync() : null;
        }
        catch (Exception)
        {
            // Reading the text can fail, too, for example if the response names an unknown character set.
            return null;
        }
    }
}
