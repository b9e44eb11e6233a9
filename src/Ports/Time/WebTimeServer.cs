using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>Any public web site: each of its answers carries the date.</summary>
public sealed class WebTimeServer(string address) : ITimeServer
{
    static readonly HttpClient client = new() { Timeout = TimeSpan.FromSeconds(4) };

    public void Ask(Action<DateTimeOffset?> answer)
    {
        var game = Game.Current;
        Task.Run(async () =>
        {
            var date = await Fetch();
            game.Post(() => answer(date));
        });
    }

    async Task<DateTimeOffset?> Fetch()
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
