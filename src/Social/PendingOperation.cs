using Trillium.Engine;

namespace Trillium.Social;

/// <summary>A change in the cloud whose result the game has to find out, even if the answer is lost or the game is closed. Stored on this device
/// before the request is sent.</summary>
/// <param name="key">The key under which the operation is stored on this device. Each cloud has its own operation.</param>
public sealed class PendingOperation(string key)
{
    /// <summary>The account's id, the operation's id and the details, separated by slashes.</summary>
    readonly StoredPerCloud<string> stored = new(key, "", hasLegacyValue: true);

    /// <summary>Whether the result of an operation is still unknown. Another account may have started it.</summary>
    public bool IsPending => stored.Value.Length > 0;

    /// <summary>Whether the signed-in account has started the pending operation.</summary>
    public bool IsOwn => stored.Value.StartsWith($"{LoginManager.CurrentUser?.Id}/", StringComparison.Ordinal);

    /// <summary>Id of the operation; empty if it has none or nothing is pending.</summary>
    public string Id => GetPart(1);
    public string Details => GetPart(2);

    /// <summary>Saves the operation at once, with other changes such as coins taken. Call this before sending the request, and send nothing if
    /// <see cref="Storage.IsClosed"/>.</summary>
    /// <param name="id">Id of the operation, without slashes.</param>
    /// <param name="details">Data that is needed to complete the operation after a restart.</param>
    public void Begin(string id, string details = "")
    {
        stored.Value = $"{LoginManager.CurrentUser?.Id}/{id}/{details}";
        Storage.I.Save();
    }

    /// <summary>Call this when the result is known, in the same step as its consequences, so that both are saved together.</summary>
    public void Complete() => stored.Delete();

    string GetPart(int index) => stored.Value.Split('/', 3).ElementAtOrDefault(index) ?? "";
}
