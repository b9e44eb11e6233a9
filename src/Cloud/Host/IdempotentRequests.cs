namespace Trillium.Cloud;

/// <summary>A request that comes again after a cut line is not done again: it gets the answer of the first time.</summary>
static class Repeats
{
    static readonly TimeSpan memory = TimeSpan.FromHours(1);

    /// <param name="once">What the device calls this request; empty when it never comes twice.</param>
    public static object? Answer(Caller caller, string once, Func<object?> answer)
    {
        if (once.Length == 0) return answer();
        var path = new DocumentPath(Collections.Answer, DeviceKey.NameOf(caller.DeviceKey + once));
        if (caller.Store.Read(path) is { Exists: true } former)
            return former.Fields.Text("document") is { Length: > 0 } written ? Wire.Write(DocumentOperations.Show(caller,
                caller.Store.Read(DocumentPath.Read(written))))
                : former.Fields.GetValueOrDefault("value");
        var value = answer();
        // A document is there already, and need not be kept twice.
        var note = Wire.IsDocument(value, out var document) ? new Fields { ["document"] = document } : new() { ["value"] = value };
        note["ttl"] = Stamp.Of(caller.Store.Date + memory);
        caller.Store.Write(path, note);
        return value;
    }
}
