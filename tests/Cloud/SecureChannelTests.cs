using System.Net;
using System.Net.Sockets;
using System.Net.WebSockets;
using System.Security.Cryptography;
using System.Text;
using Trillium.Cloud;

namespace Trillium.Tests;

public sealed class SecureChannelTests : IDisposable
{
    readonly List<WebSocket> sockets = [];

    public void Dispose()
    {
        foreach (var socket in sockets) socket.Dispose();
    }

    [Fact]
    public async Task Repeated_reordered_or_changed_frames_are_rejected()
    {
        var message = Encoding.UTF8.GetBytes("Good morning");
        // How an attacker changes two frames, and how many of the resulting frames the server accepts.
        (Func<byte[], byte[], byte[][]> Attack, int AcceptedCount)[] attacks =
        [
            ((one, two) => [one, two], 2),
            ((one, two) => [one, one], 1),
            ((one, two) => [two, one], 0),
            ((one, two) => [one, [.. two[..^1], (byte)(two[^1] ^ 1)]], 1),
            ((one, two) => [[(byte)(one[0] ^ 1), .. one[1..]]], 0),
            ((one, two) => [one[..10]], 0),
        ];
        foreach (var (attack, acceptedCount) in attacks)
        {
            var (client, server) = await Establish();
            using (client)
            using (server)
            {
                var frames = attack(client.Encrypt(message), client.Encrypt(message));
                Assert.Equal(acceptedCount, frames.TakeWhile(frame => CanDecrypt(server, frame, message)).Count());
                Assert.False(CanDecrypt(client, client.Encrypt(message), message));
            }
        }
    }

    [Fact]
    public async Task Both_ends_share_a_challenge_that_no_other_channel_has()
    {
        var (client, server) = await Establish();
        var (otherClient, _) = await Establish();
        Assert.Equal(client.Challenge, server.Challenge);
        Assert.NotEqual(client.Challenge, otherClient.Challenge);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(63)]
    [InlineData(64)]
    [InlineData(65)]
    public async Task Handshake_fails_with_an_invalid_public_key(int length)
    {
        var (clientSocket, serverSocket) = await Connect();
        var handshake = FieldsJson.Serialize(new() { ["half"] = Convert.ToBase64String(Enumerable.Repeat((byte)7, length).ToArray()) });
        await clientSocket.SendAsync(handshake, WebSocketMessageType.Text, endOfMessage: true, CancellationToken.None);
        Assert.Null(await SecureChannel.Establish(serverSocket, isServer: true, CancellationToken.None));
    }

    static bool CanDecrypt(SecureChannel channel, byte[] frame, byte[] expected)
    {
        try
        {
            return channel.Decrypt([.. frame]).SequenceEqual(expected);
        }
        catch (CryptographicException)
        {
            return false;
        }
    }

    async Task<(SecureChannel Client, SecureChannel Server)> Establish()
    {
        var (clientSocket, serverSocket) = await Connect();
        var server = SecureChannel.Establish(serverSocket, isServer: true, CancellationToken.None);
        return ((await SecureChannel.Establish(clientSocket, isServer: false, CancellationToken.None))!, (await server)!);
    }

    async Task<(WebSocket Client, WebSocket Server)> Connect()
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        var clientSocket = new TcpClient();
        await clientSocket.ConnectAsync((IPEndPoint)listener.LocalEndpoint);
        var serverSocket = await listener.AcceptTcpClientAsync();
        sockets.Add(WebSocket.CreateFromStream(clientSocket.GetStream(), new WebSocketCreationOptions()));
        sockets.Add(WebSocket.CreateFromStream(serverSocket.GetStream(), new WebSocketCreationOptions { IsServer = true }));
        return (sockets[^2], sockets[^1]);
    }
}
