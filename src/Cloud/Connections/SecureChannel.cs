using System.Buffers.Binary;
using System.Net.WebSockets;
using System.Security.Cryptography;

namespace Trillium.Cloud;

/// <summary>Encrypts the messages of one connection. The challenge that the client signs comes from the same key exchange, so that an attacker in the
/// middle cannot reuse the signature.</summary>
public sealed class SecureChannel : IDisposable
{
    /// <summary>The WebSocket subprotocol that announces encryption.</summary>
    public const string Protocol = "sealed";

    const int KeyLength = 16, ChallengeLength = 32, KeyMaterialLength = 2 * KeyLength + ChallengeLength;
    const int TagLength = 16, MaxKeyMessageLength = 200;

    readonly AesGcm sendCipher, receiveCipher;
    long sentMessageCount, receivedMessageCount;

    SecureChannel(ReadOnlySpan<byte> keyMaterial, bool isServer)
    {
        AesGcm clientCipher = new(keyMaterial[..KeyLength], TagLength), serverCipher = new(keyMaterial[KeyLength..(2 * KeyLength)], TagLength);
        (sendCipher, receiveCipher) = isServer ? (serverCipher, clientCipher) : (clientCipher, serverCipher);
        Challenge = Convert.ToHexStringLower(keyMaterial[(2 * KeyLength)..]);
    }

    /// <summary>Text that the client signs to prove that it owns its key. Different for each connection.</summary>
    public string Challenge { get; }

    /// <summary>Exchanges public keys and derives the channel's keys. Null if the handshake fails.</summary>
    public static async Task<SecureChannel?> Establish(WebSocket socket, bool isServer, CancellationToken cancellationToken)
    {
        async Task<byte[]> ReceivePublicKey() =>
            Convert.FromBase64String((await SocketMessages.Receive(socket, MaxKeyMessageLength, cancellationToken))?.GetString("half") ?? "");
        try
        {
            // The server waits for the client's key first, so that clients which send nothing cost no key generation.
            var peerPublicKey = isServer ? await ReceivePublicKey() : [];
            using var ownKey = ECDiffieHellman.Create(ECCurve.NamedCurves.nistP256);
            var ownPoint = ownKey.ExportParameters(includePrivateParameters: false).Q;
            byte[] ownPublicKey = [.. ownPoint.X!, .. ownPoint.Y!];
            await socket.SendAsync(FieldsJson.Serialize(new() { ["half"] = Convert.ToBase64String(ownPublicKey) }), WebSocketMessageType.Text,
                endOfMessage: true, cancellationToken);
            if (!isServer) peerPublicKey = await ReceivePublicKey();
            if (peerPublicKey.Length != ownPublicKey.Length) return null;
            var (x, y) = (peerPublicKey[..(ownPublicKey.Length / 2)], peerPublicKey[(ownPublicKey.Length / 2)..]);
            // Throws if the point is not on the curve.
            using var peerKey = ECDiffieHellman.Create(new ECParameters { Curve = ECCurve.NamedCurves.nistP256, Q = new() { X = x, Y = y } });
            // Include both public keys: if one was changed on the way, client and server derive different keys.
            byte[] publicKeys = isServer ? [.. peerPublicKey, .. ownPublicKey] : [.. ownPublicKey, .. peerPublicKey];
            return new(HKDF.DeriveKey(HashAlgorithmName.SHA256, ownKey.DeriveRawSecretAgreement(peerKey.PublicKey), KeyMaterialLength,
                info: publicKeys), isServer);
        }
        catch (Exception)
        {
            // The peer can send anything, and some systems cannot create a key: the exception varies.
            return null;
        }
    }

    public byte[] Encrypt(byte[] message)
    {
        var frame = new byte[message.Length + TagLength];
        sendCipher.Encrypt(CreateNonce(sentMessageCount++), message, frame.AsSpan(0, message.Length), frame.AsSpan(message.Length));
        return frame;
    }

    /// <summary>Decrypts in place. Throws if the frame was forged, repeated or reordered.</summary>
    public Span<byte> Decrypt(Span<byte> frame)
    {
        if (frame.Length < TagLength) throw new CryptographicException("The frame is shorter than its tag");
        var message = frame[..^TagLength];
        receiveCipher.Decrypt(CreateNonce(receivedMessageCount++), message, frame[^TagLength..], message);
        return message;
    }

    public void Dispose()
    {
        sendCipher.Dispose();
        receiveCipher.Dispose();
    }

    /// <summary>The frame number makes each nonce unique, so a repeated or reordered frame cannot be decrypted.</summary>
    static byte[] CreateNonce(long frameNumber)
    {
        var nonce = new byte[12];
        BinaryPrimitives.WriteInt64LittleEndian(nonce, frameNumber);
        return nonce;
    }
}
