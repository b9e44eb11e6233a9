using System.Text.Json;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Social;
using Trillium.SocialScreens;

namespace Trillium.Sync;

/// <summary>The copy of the garden in the player's account, through which their devices exchange changes.</summary>
sealed class AccountCopy
{
    /// <summary>Fields of the player's document: all values by key, and the version of the copy, which ends with their hash.</summary>
    const string CopyField = "gameData", VersionField = "gameVersion";

    static readonly int maxLength = new CloudSettings().MaxDocumentLength;

    /// <summary>Version of the copy that this device's garden includes. Empty until the first exchange in this run of the game.</summary>
    public string SyncedVersion { get; set; } = "";

    /// <summary>Whether the copy may have changes that this device's garden does not include.</summary>
    public bool MayHaveRemoteChanges => GardenChoice.IsPending || UserManager.I.CurrentUser?.GetString(VersionField) != SyncedVersion;

    /// <summary>Reads the copy in a player's document. Returns null if there is none, or if it is still at the first level.</summary>
    public static GardenSnapshot? Read(Fields user) => GardenSnapshot.Read(user.GetFields(CopyField), GetVersion(user));

    public static string GetVersion(Fields user) => user.GetString(VersionField);

    /// <summary>Replaces the copy, unless another device has changed it since <see cref="SyncedVersion"/>.</summary>
    /// <param name="onConflict">Called if another device has changed it: those changes have to be merged first.</param>
    public IEnumerator<Wait> Send(GardenSnapshot garden, Action onConflict)
    {
        var (account, version, previousVersion) = (SocialAccountData.UserID, garden.Hash, SyncedVersion);
        var request = new Request<Document>(onAnswer => Game.Current.Get<ICloud>().Documents.Transact($"{Collection.User}/{account}", user =>
        {
            if (GetVersion(user.Fields) != previousVersion) return null;
            var copy = new Fields();
            foreach (var key in user.Fields.GetFields(CopyField)?.Keys ?? Enumerable.Empty<string>()) copy[key] = Marker.Delete;
            foreach (var (key, text) in garden.Values) copy[key] = text;
            return new() { [CopyField] = copy, [VersionField] = version };
        }, onAnswer));
        var length = JsonSerializer.SerializeToUtf8Bytes(garden.Values, AccountJson.Default.DictionaryStringString).Length;
        if (length > maxLength / 2) Log.Warn($"The progress has {length} bytes. The server refuses more than {maxLength}.");
        yield return request;
        if (!request.Succeeded && request.Error != CloudClient.Unreachable)
            Log.Error($"The server has refused the progress ({length} bytes), so other devices do not receive it: {request.Error}");
        if (!request.Succeeded || SocialAccountData.UserID != account) yield break;
        var user = request.Value!.Fields;
        UserManager.I.UpdateCurrentUser(new() { [CopyField] = user.GetFields(CopyField), [VersionField] = GetVersion(user) });
        if (GetVersion(user) == version) SyncedVersion = version;
        else onConflict();
    }
}
