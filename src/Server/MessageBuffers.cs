using Trillium.Cloud;

namespace Trillium.Server;

/// <summary>Messages as they are sent. What fifty members hear is written once: the cloud tells them one after the other.</summary>
sealed class Letters
{
    Fields? last;
    byte[] letter = [];
    long waiting;

    public byte[] Write(Fields message)
    {
        if (ReferenceEquals(last, message)) return letter;
        (last, letter) = (message, FieldsJson.Write(message));
        return letter;
    }

    /// <summary>So many bytes more are waiting on one of the lines; tells how many are on all.</summary>
    public long Wait(long bytes) => Interlocked.Add(ref waiting, bytes);
}
