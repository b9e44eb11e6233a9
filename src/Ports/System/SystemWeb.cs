using Trillium.Engine;

namespace Trillium.Ports;

public sealed class SystemWeb : IWeb
{
    static readonly HttpClient client = new() { Timeout = TimeSpan.FromSeconds(10) };

    public void Get(string address, Action<string?> answer)
    {
        var game = Game.Current;
        // Others on the way must not read along: an address may hold a key.
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.Scheme != Uri.UriSchemeHttps)
        {
            Port.Answer(answer, null);
            return;
        }
        Task.Run(async () =>
        {
            var text = await Fetch(uri);
            game.Post(() => answer(text));
        });
    }

    static async Task<string?> Fetch(Uri uri)
    {
        try
        {
            return await client.GetStringAsync(uri);
        }
        catch (Exception)
        {
            // An answer may also name a character set that does not exist.
            return null;
        }
    }
}
