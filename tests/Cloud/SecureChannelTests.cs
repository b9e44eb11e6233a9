using System.Net;
using System.Net.Sockets;
using System.Net.WebSockets;
using System.Security.Cryptography;
using System.Text;
using Trillium.Cloud;

namespace Trillium.Tests;

public sealed class SealTests : IDisposable
{
    readonly List<WebSocket> sockets = [];

    public void Dispose()
    {
        foreach (var socket in sockets) socket.Dispose();
    }

    [Fact]
    public async Task What_is_said_is_heard_once_in_its_turn_and_at_the_other_end_alone()
    {
        var first = Encoding.UTF8.GetBytes("Good morning");
        // What somebody on the way makes of two letters, and how many of them are still believed.
        (Func<byte[], byte[], byte[][]> Change, int Believed)[] ways =
        [
            ((one, two) => [one, two], 2),
            ((one, two) => [one, one], 1),
            ((one, two) => [two, one], 0),
            ((one, two) => [one, [.. two[..^1], (byte)(two[^1] ^ 1)]], 1),
            ((one, two) => [[(byte)(one[0] ^ 1), .. one[1..]]], 0),
            ((one, two) => [one[..10]], 0),
        ];
        foreach (var (change, believed) in ways)
        {
            var (device, cloud) = await Agree();
            using (device)
            using (cloud)
            {
                var letters = change(device.Close(first), device.Close(first));
                Assert.Equal(believed, letters.TakeWhile(letter => Opens(cloud, letter, first)).Count());
                Assert.False(Opens(device, device.Close(first), first));
            }
        }
    }

    [Fact]
    public async Task Both_ends_know_one_question_which_no_other_line_has()
    {
        var (device, cloud) = await Agree();
        var (other, _) = await Agree();
        Assert.Equal(device.Question, cloud.Question);
        Assert.NotEqual(device.Question, other.Question);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(63)]
    [InlineData(64)]
    [InlineData(65)]
    public async Task With_whoever_tells_no_half_of_a_secret_nothing_is_agreed(int length)
    {
        var (near, far) = await Connect();
        var half = FieldsJson.Write(new() { ["half"] = Convert.ToBase64String(Enumerable.Repeat((byte)7, length).ToArray()) });
        await near.SendAsync(half, WebSocketMessageType.Text, endOfMessage: true, CancellationToken.None);
        Assert.Null(await Seal.Agree(far, isCloud: true, CancellationToken.None));
    }

    static bool Opens(Seal seal, byte[] letter, byte[] expected)
    {
        try
        {
            return seal.Open([.. letter]).SequenceEqual(expected);
        }
        catch (CryptographicException)
        {
            return false;
        }
    }

    async Task<(Seal Device, Seal Cloud)> Agree()
    {
        var (near, far) = await Connect();
        var cloud = Seal.Agree(far, isCloud: true, CancellationToken.None);
        return ((await Seal.Agree(near, isCloud: false, CancellationToken.None))!, (await cloud)!);
    }

    async Task<(WebSocket Near, WebSocket Far)> Connect()
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        var near = new TcpClient();
        await near.ConnectAsync((IPEndPoint)listener.LocalEndpoint);
        var far = await listener.AcceptTcpClientAsync();
        sockets.Add(WebSocket.CreateFromStream(near.GetStream(), new WebSocketCreationOptions()));
        sockets.Add(WebSocket.CreateFromStream(far.GetStream(), new WebSocketCreationOptions { IsServer = true }));
        return (sockets[^2], sockets[^1]);
    }
}
