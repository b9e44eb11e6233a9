using Trillium.Engine;

namespace Trillium.Social;

/// <summary>A change in the cloud that counts exactly once, even if its answer is lost or the game is closed at any moment. It is stored before it is
/// sent, and has an id by which the cloud, or what it contains, shows later whether the change has arrived.</summary>
/// <param name="key">The key of the stored value. It stays on this device and is deleted with the progress.</param>
public sealed class PendingOperation(string key)
{
    /// <summary>The account's id, the operation's id and the details, separated by slashes.</summary>
    readonly Stored<string> stored = new(key, "", StorageScope.Progress);

    /// <summary>Whether the result of an operation is unknown, whichever account has started it.</summary>
    public bool IsPending => stored.Value.Length > 0;

    /// <summary>Whether the signed-in account has started the pending operation.</summary>
    public bool IsOwn => stored.Value.StartsWith($"{LoginManager.CurrentUser?.Id}/", StringComparison.Ordinal);

    /// <summary>Empty if nothing is pending.</summary>
    public string Id => GetPart(1);
    public string Details => GetPart(2);

    /// <summary>Call this before sending the request. Saves immediately, together with all other changes of this step, such as coins taken. Send
    /// nothing while <see cref="Storage.IsClosed"/>.</summary>
    /// <param name="id">Without slashes.</param>
    /// <param name="details">Whatever is needed to complete the operation after a restart.</param>
    public void Begin(string id, string details = "")
    {
        stored.Value = $"{LoginManager.CurrentUser?.Id}/{id}/{details}";
        Storage.I.Save();
    }

    /// <summary>Call this when the result is known, in the same step as its consequences, so that both are saved together.</summary>
    public void Complete() => stored.Delete();

    string GetPart(int index) => stored.Value.Split('/', 3).ElementAtOrDefault(index) ?? "";
}
