using Trillium.Cloud;

namespace Trillium.Server;

/// <summary>Messages as they are sent. What fifty members hear is written once: the cloud tells them one after the other.</summary>
sealed class Letters
{
    Fields? last;
    byte[] letter = [];

    public byte[] Write(Fields message)
    {
        if (ReferenceEquals(last, message)) return letter;
        (last, letter) = (message, FieldsJson.Write(message));
        return letter;
    }
}
