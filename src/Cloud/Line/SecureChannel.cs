using System.Buffers.Binary;
using System.Net.WebSockets;
using System.Security.Cryptography;

namespace Trillium.Cloud;

/// <summary>Closes what is said on a line between two machines, so that only its two ends can read it. They agree anew on each line, and what the
/// device signs comes of that: whoever stands between a device and another cloud, and passes on what either asks, has two lines with two questions.
/// Who passes on all as it is can read nothing.</summary>
public sealed class Seal : IDisposable
{
    /// <summary>How a device says that it can do this.</summary>
    public const string Protocol = "sealed";

    const int KeyLength = 16, QuestionLength = 32, SecretLength = 2 * KeyLength + QuestionLength;
    const int TagLength = 16, LongestHalf = 200;

    readonly AesGcm own, other;
    long said, heard;

    Seal(ReadOnlySpan<byte> secret, bool isCloud)
    {
        AesGcm ofDevice = new(secret[..KeyLength], TagLength), ofCloud = new(secret[KeyLength..(2 * KeyLength)], TagLength);
        (own, other) = isCloud ? (ofCloud, ofDevice) : (ofDevice, ofCloud);
        Question = Convert.ToHexStringLower(secret[(2 * KeyLength)..]);
    }

    /// <summary>What the device signs on this line, and on no other.</summary>
    public string Question { get; }

    /// <summary>Each end makes half of a secret and tells what only the other half can be joined with. Null when that cannot be done.</summary>
    public static async Task<Seal?> Agree(WebSocket socket, bool isCloud, CancellationToken stop)
    {
        async Task<byte[]> Hear() => Convert.FromBase64String((await SocketMessages.Receive(socket, LongestHalf, stop))?.Text("half") ?? "");
        try
        {
            // Whoever says nothing costs the cloud no work.
            var answer = isCloud ? await Hear() : [];
            using var half = ECDiffieHellman.Create(ECCurve.NamedCurves.nistP256);
            var point = half.ExportParameters(includePrivateParameters: false).Q;
            byte[] told = [.. point.X!, .. point.Y!];
            await socket.SendAsync(FieldsJson.Write(new() { ["half"] = Convert.ToBase64String(told) }), WebSocketMessageType.Text,
                endOfMessage: true, stop);
            if (!isCloud) answer = await Hear();
            if (answer.Length != told.Length) return null;
            var (x, y) = (answer[..(told.Length / 2)], answer[(told.Length / 2)..]);
            // Throws for what lies on no curve.
            using var others = ECDiffieHellman.Create(new ECParameters { Curve = ECCurve.NamedCurves.nistP256, Q = new() { X = x, Y = y } });
            // Both halves go in as they were told: whoever changes one on the way gets nowhere.
            byte[] both = isCloud ? [.. answer, .. told] : [.. told, .. answer];
            return new(HKDF.DeriveKey(HashAlgorithmName.SHA256, half.DeriveRawSecretAgreement(others.PublicKey), SecretLength, info: both), isCloud);
        }
        catch (Exception)
        {
            // Strangers say what they like, and some systems cannot make a key, each in its own way.
            return null;
        }
    }

    public byte[] Close(byte[] message)
    {
        var letter = new byte[message.Length + TagLength];
        own.Encrypt(Number(said++), message, letter.AsSpan(0, message.Length), letter.AsSpan(message.Length));
        return letter;
    }

    /// <summary>Opens it where it lies. Throws when it was not said by the other end, or not now.</summary>
    public Span<byte> Open(Span<byte> letter)
    {
        if (letter.Length < TagLength) throw new CryptographicException("This is too short");
        var message = letter[..^TagLength];
        other.Decrypt(Number(heard++), message, letter[^TagLength..], message);
        return message;
    }

    public void Dispose()
    {
        own.Dispose();
        other.Dispose();
    }

    /// <summary>No two letters of one end have the same, and none can be left out, said again or moved.</summary>
    static byte[] Number(long letter)
    {
        var number = new byte[12];
        BinaryPrimitives.WriteInt64LittleEndian(number, letter);
        return number;
    }
}
