namespace Trillium.Cloud;

/// <summary>The log for administrators. Leaves out errors repeated within an hour, because on a full disk each request causes the same one.</summary>
public sealed class CloudLog(TimeProvider time, Action<string> write)
{
    const int MaxRememberedErrors = 100;

    static readonly TimeSpan repeatInterval = TimeSpan.FromHours(1);

    /// <summary>Logged errors, with the time of their last log entry.</summary>
    readonly Dictionary<string, DateTimeOffset> errors = [];

    public void Write(string line) => write(line);

    public void WriteError(string line)
    {
        lock (errors)
        {
            var now = time.GetUtcNow();
            if (errors.TryGetValue(line, out var loggedAt) && (now - loggedAt).Duration() < repeatInterval) return;
            if (errors.Count == MaxRememberedErrors) errors.Clear();
            errors[line] = now;
        }
        write(line);
    }
}
