using System.Net.Http.Headers;
using System.Text;
using Trillium.Engine;

namespace Trillium.Ports;

public sealed class SystemWeb : IWeb
{
    static readonly HttpClient client = new() { Timeout = TimeSpan.FromSeconds(10) };

    public void Get(string address, Action<string?> answer) => Send(HttpMethod.Get, address, null, null, answer);

    public void Post(string address, string json, string credential, Action<string?> answer) =>
        Send(HttpMethod.Post, address, new StringContent(json, Encoding.UTF8, "application/json"), new("Bearer", credential), answer);

    static void Send(HttpMethod method, string address, HttpContent? content, AuthenticationHeaderValue? credential, Action<string?> answer)
    {
        var game = Game.Current;
        // Others on the way must not read along: an address may hold a key.
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri is not ({ Scheme: "https" } or { Scheme: "http", IsLoopback: true }))
        {
            Port.Answer(answer, null);
            return;
        }
        Task.Run(async () =>
        {
            var text = await Fetch(new(method, uri) { Content = content, Headers = { Authorization = credential } });
            game.Post(() => answer(text));
        });
    }

    static async Task<string?> Fetch(HttpRequestMessage request)
    {
        try
        {
            using var answer = await client.SendAsync(request);
            return answer.IsSuccessStatusCode ? await answer.Content.ReadAsStringAsync() : null;
        }
        catch (Exception)
        {
            // An answer may also name a character set that does not exist.
            return null;
        }
    }
}
